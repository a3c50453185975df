import { html } from '../../core/markup';
import { portrait } from '../../core/ui/framed-picture';
import './creator-picture.css';

/** A creator's portrait; their initial when they have none. */
export const creatorPicture = (name = '', address?: string) =>
  address
    ? portrait(address)
    : html`<span class="framed-picture portrait default" aria-hidden="true">${[...name.trim()][0]?.toUpperCase()}</span>`;
