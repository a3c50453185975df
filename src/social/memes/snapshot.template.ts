/*
 * Builds the meme editor's markup: a header, the picture area, two footers and a drawer of
 * templates. The screen that renders it finds the controls by their snapshot- classes and shows
 * one of the two footers at a time.
 */
import { html, type TrustedMarkup } from '../../core/markup';
import { icon } from '../../core/ui/icons';
import { SOCIAL_ICONS } from '../icons';
import { templateStrip } from './meme-templates';

/**
 * The label also makes the class, in lower case: 'Self' gives snapshot-self. Rewording a label
 * therefore breaks the screen's lookup of that button.
 */
const tool = (name: string, drawing: TrustedMarkup) =>
  html`<button type="button" class="snapshot-tool snapshot-${name.toLowerCase()}">${drawing}${name}</button>`;

export const snapshotScreen = () => html`
  <header class="page-header snapshot-header">
    <button type="button" class="icon-button snapshot-back" aria-label="Back">${icon('back')}</button>
    <button type="button" class="button button--primary button--small snapshot-save">Save</button>
  </header>
  <div class="snapshot-area"></div>
  <footer class="snapshot-footer snapshot-tools">
    ${tool('Template', SOCIAL_ICONS.scenes)}
    ${tool('Self', icon('person'))}
    ${tool('Friend', SOCIAL_ICONS.people)}
    ${tool('Delete', SOCIAL_ICONS.trash)}
    ${tool('Share', SOCIAL_ICONS.share)}
  </footer>
  <footer class="snapshot-footer snapshot-selecting">
    Select template
    <button type="button" class="button button--secondary button--small snapshot-done">Done</button>
  </footer>
  <div class="snapshot-drawer">${templateStrip()}</div>`;
