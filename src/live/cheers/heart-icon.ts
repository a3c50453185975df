/*
 * Builds the hearts image as square markup, 16 pixels wide unless told otherwise.
 */
import { PATH_TO_ASSETS } from '../../config/environments';
import { html } from '../../core/markup';

export const heartIcon = (size = 16) =>
  html`<img class="heart-icon" src="${PATH_TO_ASSETS}img/ui/icon-heart.svg" alt="hearts" width="${size}" height="${size}">`;
