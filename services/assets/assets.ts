/*
 * Maps the paths of the asset host to folders of library files. Different paths may lead into one
 * folder, as the loading screen and the backgrounds both do with the scenery. The promo picture
 * has a fixed path, so its route fills in the wildcard parameter itself, while the loading
 * screen's config is answered from a constant.
 */
import { libraryFiles } from '../library-files';
import type { Call } from '../plumbing/framework';

const loadingLook = {
  startapp: {
    title: 'Norvan',
    subtitle: 'Opening the next page…',
    background: 'background.webp',
    images: [],
    style: '',
    template: '',
  },
};

/** The host of backgrounds, sounds, avatar layers and of the loading screen's look. */
export const assets = {
  'GET /prod/loadingManager/config.json': () => loadingLook,
  'GET /prod/loadingManager/*': libraryFiles('scenery', 'loading'),
  'GET /prod/portraits/*': libraryFiles('portraits'),
  'GET /prod/backgrounds/*': libraryFiles('scenery', 'backgrounds'),
  'GET /prod/promo/green_button.jpg': (call: Call) =>
    libraryFiles('scenery', 'backgrounds')({ ...call, params: { '*': 'saffron_rooftop.jpg' } }),
  'GET /prod/assets/audio/custom/*': libraryFiles('audio'),
  'GET /prod/icons/interface/*': libraryFiles('interface'),
  'GET /prod/icons/iap/*': libraryFiles('interface', 'iap'),
  'GET /prod/icons/ui/*': libraryFiles('interface', 'ui'),
  'GET /prod/icons/choiceMemoryIcons/*': libraryFiles('books', 'icons'),
};
