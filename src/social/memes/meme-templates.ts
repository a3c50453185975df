/*
 * Builds the list of templates once, when the module loads, and turns their picture names into
 * addresses for the artboard, the renderer and the preview row.
 */
import { APP_SHORT_NAME } from '../../config/environments';
import { html } from '../../core/markup';
import { toSceneImagePath } from '../../core/pictures/covers';
import { createTemplates, type SnapshotTemplate } from './snapshot-templates';

/**
 * Shared by all users of the module. The artboard writes typed captions into the record it is
 * given, so editing needs a copy.
 */
export const SNAPSHOT_TEMPLATES = createTemplates(APP_SHORT_NAME);

/** A copy to work on. */
export const copyOfTemplate = (id: string) => structuredClone(SNAPSHOT_TEMPLATES.find(one => one.id === id));

export const backgroundOf = ({ backgroundImage: name }: SnapshotTemplate) =>
  toSceneImagePath(name, 'jpg', name.startsWith('assets/')) ?? '';

/**
 * The result may be missing; the renderer then leaves this layer out.
 */
export const overlayOf = ({ foregroundImage }: SnapshotTemplate) => toSceneImagePath(foregroundImage, 'png');

/** The previews in a row that scrolls sideways; each names its template in "data-template". */
export const templateStrip = () => html`
  <div class="meme-templates">
    ${SNAPSHOT_TEMPLATES.map(
      ({ id, previewImage }, index) => html`
        <button type="button" class="meme-tile" data-template="${id}">
          <img loading="lazy" alt="Template ${index + 1}" src="${toSceneImagePath(previewImage)}">
        </button>`,
    )}
  </div>`;
