import { app } from '../../app/registry';
import { IS_LOCAL } from '../../config/environments';

/** Where a listed person's picture lies: a path leads to the image host, but the stand-ins' own to the app's. */
export const pictureAddress = (path = '') =>
  !path || path.startsWith('http') || (IS_LOCAL && path.startsWith('/'))
    ? path
    : app.storyManager.imageHost + path;
