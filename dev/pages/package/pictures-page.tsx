/*
 * Draws three sample characters twice, first with isFaceOnly off and then with it on, and below
 * them one face cut from a picture by coordinates. The characters share one fetchCharacterView
 * from a service built on the app's engine manager, so that manager must be in place before
 * mounting.
 */
import { app } from '../../../src/app/registry';
import { CreationToolsEngineService } from '../../../src/package/engine/creation-tools-engine-service';
import { mountScreen } from '../../../src/package/mount';
import { CustomCharacterFace } from '../../../src/package/pictures/custom-character-face';
import { DefaultCharacter } from '../../../src/package/pictures/default-character';

/**
 * The hairstyle doubles as the React key, so no two looks may share one. Some properties are left
 * out on purpose of variety: the second look names no skincolor, the third no outfitstyle.
 */
const LOOKS = [
  {
    type: 'female',
    skincolor: 'dark1',
    hairstyle: 'afro_black',
    outfitstyle: 'kaftan_amber',
    expression: 'happy',
  },
  { type: 'male', hairstyle: 'curls_darkbrown', stubblestyle: 'shadow', expression: 'smirk' },
  { type: 'female', skincolor: 'light1', hairstyle: 'wavy_red', expression: 'smile' },
];

const PORTRAIT = {
  imageURL: '/assets/img/avatar/icon/female/hairstyle/wavy_red.jpg',
  portraitCoordinates: { x: 20, y: 20, size: 100 },
};

export function mountPictures(container: HTMLElement) {
  // Taken off its instance, so it has to work without the service as its `this`.
  const { fetchCharacterView } = new CreationToolsEngineService(app.Managers.engineService);
  const pictures = (isFaceOnly: boolean) =>
    LOOKS.map(look => (
      <DefaultCharacter
        key={look.hairstyle}
        properties={look}
        fetchCharacterView={fetchCharacterView}
        isFaceOnly={isFaceOnly}
      />
    ));
  return mountScreen(
    container,
    <div className="package-pictures">
      {pictures(false)}
      {pictures(true)}
      <div>
        <CustomCharacterFace expressionConfig={PORTRAIT} width={200} height={200} />
      </div>
    </div>,
  );
}
