/*
 * Declares one builder per shipped scene, each filling the Stage it is given.
 */
#pragma once

namespace zelto::gallery {

class Stage;

void BuildStartScene(Stage& stage);
void BuildStillLife(Stage& stage);
void BuildChess(Stage& stage);
void BuildLandscape(Stage& stage);
void BuildLamp(Stage& stage);
void BuildTitle(Stage& stage);

} // namespace zelto::gallery
