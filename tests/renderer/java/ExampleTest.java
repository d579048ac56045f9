import java.awt.Color;
import java.awt.image.BufferedImage;
import java.io.File;
import javax.imageio.ImageIO;

/** The example writes its picture, without a display. */
final class ExampleTest {
    public static void main(String[] arguments) throws Exception {
        File file = File.createTempFile("vextral", ".png");
        file.deleteOnExit();
        Example.main(new String[] {file.getPath(), "32"});
        BufferedImage picture = ImageIO.read(file);
        Color sky = new Color(picture.getRGB(0, 0)), ball = new Color(picture.getRGB(7, 8));
        Studio.check(sky.getBlue() > sky.getRed(), "the sky is blue");
        Studio.check(ball.getRed() > ball.getBlue() + 30, "the ball with the Java texture is red");
    }
}
