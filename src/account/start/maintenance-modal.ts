/*
 * Shows a notice over the whole app with one button per social network, and opens a network's page
 * when its button is tapped. One table of networks feeds both the buttons and the tap handler, and
 * the name in `data-network` ties the two together. The rest of the app shares a single dialog,
 * which stays until the inherited `closeSelf` is called.
 */
import { INSTAGRAM_LINK, TIKTOK_LINK, TWITTER_LINK } from '../../config/environments';
import { html } from '../../core/markup';
import { closeAllModals } from '../../core/ui/dialogs/close-all-modals';
import { LastingModal } from './lasting-modal';
import { openWebPage } from './web-pages';
import './maintenance-modal.css';

const NETWORKS = [
  {
    name: 'Instagram',
    address: INSTAGRAM_LINK,
    sign: html`<rect x="5" y="7" width="14" height="11" rx="3"/><circle cx="12" cy="12.5" r="2.8"/>`,
  },
  { name: 'Twitter', address: TWITTER_LINK, sign: html`<path d="M5 6h14v9h-7l-4 3.500v-3.500H5z"/>` },
  {
    name: 'TikTok',
    address: TIKTOK_LINK,
    sign: html`<circle cx="9" cy="16.5" r="2.500"/><path d="M11.500 16.500V6l6 2v3"/>`,
  },
];

/** Covers the app while the game server is in maintenance. */
export class MaintenanceModal extends LastingModal {
  constructor() {
    super('maintenance');
  }

  override open() {
    // Runs before this dialog opens, so the sweep deals with the other dialogs and this one then
    // comes up alone.
    closeAllModals();
    return super.open();
  }

  override handleEvent(event: Event) {
    const row = (event.target as Element).closest<HTMLElement>('[data-network]');
    // A tap on the bold name inside the Instagram button climbs to that button and finds its
    // entry. A tap outside every button leaves `row` empty, no name equals undefined, and nothing
    // opens.
    const network = NETWORKS.find(({ name }) => name === row?.dataset.network);
    if (network) openWebPage(network.address, `${network.name}_Social_Link_Maintenance`);
  }

  override createModalView() {
    return html`
      <p class="maintenance__logo">Norvan</p>
      <img class="maintenance__picture" src="/assets/img/home/promo/friends.jpg" alt="">
      <h1 class="maintenance__title">Maintenance Break</h1>
      <p class="maintenance__text">The app is currently under maintenance. Please try again later.</p>
      <p class="maintenance__follow">Follow us and get the latest news!</p>
      <div class="maintenance__networks">
        ${NETWORKS.map(
          ({ name, sign }) => html`
            <button type="button" class="maintenance__network" data-network="${name}">
              <svg viewBox="0 0 24 24" width="40" height="40" aria-hidden="true">${sign}</svg>
              <span><b>${name}</b>@norvan</span>
            </button>`,
        )}
      </div>`;
  }
}

let shared: MaintenanceModal | undefined;

export function maintenanceModalInstance(): MaintenanceModal {
  shared ??= new MaintenanceModal();
  return shared;
}
