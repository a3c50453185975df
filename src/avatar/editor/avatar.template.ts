/*
 * Holds the markup of the avatar editor as a function of its background address. `Avatar.render`
 * puts it into the screen, hangs the drawn avatar into `.AV_avatar` and finds the other parts by
 * class, so a class renamed here must be renamed in those selectors too.
 */
import { html } from '../../core/markup';
import { lineIcon } from '../../core/ui/icons';

const shirt = lineIcon(
  html`<path d="M8.5 4L3 7l2 4.5 2.5-1V20h9v-9.5l2.5 1L21 7l-5.5-3a3.5 3.5 0 0 1-7 0z"/>`,
);

/**
 * The last section is for the first run, where it replaces everything else; the coin `span` stays
 * empty until the balance is written.
 */
export const avatarScreen = (background: string) => html`
  <nrv-imgswitcher class="AV_background" src="${background}"></nrv-imgswitcher>
  <button type="button" class="AV_closet_close" aria-label="Close the closet"></button>
  <div class="AV_figure"><button type="button" class="AV_avatar" aria-label="Your avatar"></button></div>
  <header class="AV_header">
    <button type="button" class="button button--primary button--small back-button">Finish</button>
    <button type="button" class="coin_container" data-needs="purchases"><i class="AV_coin"></i><span></span></button>
  </header>
  <aside class="AV_closet" aria-label="Closet">
    <div class="closet_scroll"></div>
    <button type="button" class="button button--primary button--small closet_purchase">PURCHASE</button>
    <button type="button" class="button button--secondary button--small closet_back">BACK</button>
  </aside>
  <footer class="AV_footer"><button type="button" class="AV_show_closet" aria-label="Customize">${shirt}</button></footer>
  <section class="avatar-tutorial removed"></section>`;
