/*
 * Lists the phone's contacts that have a number and invites one by SMS with a link to the player's
 * profile. Opening the view asks for permission, reads the address book and keeps the sorted
 * contacts; the search field then filters that kept list without reading again. The field stays
 * disabled until the contacts are there. showContacts is the way in and pushes the view onto the
 * page stack.
 */
import { app } from '../../app/registry';
import { SCREEN_TYPE } from '../../config/enumerations';
import { El } from '../../core/elements';
import { Latest } from '../../core/latest';
import { log } from '../../core/log';
import { createElement, html } from '../../core/markup';
import { SearchField } from '../../core/ui/components/search-field';
import { emptyState, failureState, loadingShapes } from '../../core/ui/load-states';
import type { PageView } from '../../core/ui/pages/page-view';
import { viewManager } from '../../core/ui/pages/view-manager';
import { whileLocked } from '../../core/ui/while-locked';
import type { Contact } from '../../platform/platform';
import { tellTryAgain } from '../notices';
import '../../core/ui/person-row.css';
import './contacts-view.css';

const NO_PERMISSION =
  'If you want to invite your connections to enjoy watch parties on Norvan together, make sure to enable Norvan to access your contacts in your device settings.';

const collator = new Intl.Collator();
/**
 * A missing name counts as empty, and the space between lets a search run across both: "ines k"
 * finds Ines Kit.
 */
const searchKeyOf = ({ firstName, familyName }: Contact) =>
  `${firstName ?? ''} ${familyName ?? ''}`.toLowerCase();
/**
 * The first number stands for the contact; without one the result is empty, which also drops the
 * contact from the list in connected.
 */
const numberOf = ({ phoneNumbers }: Contact) => phoneNumbers?.[0]?.value ?? '';

/** Opens the SMS composer with a link to the player's own profile. */
async function invite(contact: Contact) {
  const { id: sharedPlayerId, name: sharedUsername, authorId: sharedCreatorId } = app.user.userData;
  const profile = { sharedPlayerId, sharedUsername, sharedCreatorId };
  const link = await app.socialSharing
    .shareProfile(profile, SCREEN_TYPE.Contacts, ['sms-invite'], true)
    .catch(() => undefined);
  // Without a link the service has told the reader.
  if (!link) return;
  const message = `Hey ${contact.firstName ?? ''}, you should join me on Norvan. It’s a new fiction platform where we can read together! Here is the link! `;
  // Without its plus sign an international number would be a local one.
  const number = numberOf(contact)
    .replace(/[^\d+]/g, '')
    .replace(/(?!^)\+/g, '');
  // By now the number holds digits and at most a leading plus: "+1 (555) 010-99" has become
  // "+155501099". Sending isn't awaited, and its failure is swallowed.
  void app.socialSharing.shareSMS(number, `${message} \n${link}`).catch(() => undefined);
}

function contactItem(contact: Contact) {
  const row = createElement(html`
    <button type="button" class="person-row contact-row" data-id="${contact.id}">
      <span class="person-row__texts">
        <span class="person-row__name" dir="auto">${[contact.firstName, contact.familyName].filter(Boolean).join(' ')}</span>
        <span>${numberOf(contact)}</span>
      </span>
      <span class="button button--primary">Invite</span>
    </button>`);
  row.onclick = () => whileLocked(row, () => invite(contact)).catch(tellTryAgain);
  return row;
}

/** The people in the phone's address book who can get an SMS. */
class ContactsView implements PageView {
  private readonly search = new SearchField();
  private readonly rows = El('div', 'contacts__rows');
  private readonly el = El('div', 'contacts', [this.search, this.rows]);
  private readonly header = createElement(html`
    <h1 class="contacts__header">
      Who do you want to play with?<small>You’ll get a free heart every time your friend joins!</small>
    </h1>`);
  private readonly loading = new Latest();
  private contacts: Contact[] = [];

  constructor() {
    this.search.addEventListener('input', () => this.showMatches());
  }

  getElement() {
    return this.el;
  }

  getHeaderElement() {
    return this.header;
  }

  async connected(): Promise<void> {
    // A retry starts a new run, so after each wait an older one has to stop before it draws over
    // the newer.
    const run = this.loading.start();
    this.search.disabled = true;
    this.rows.replaceChildren(loadingShapes());
    try {
      const { read } = await app.contacts.requestPermission();
      // Undefined means no permission. An empty address book is an empty array, which goes on to
      // showMatches and its "No contacts found".
      const found = read ? await app.contacts.find() : undefined;
      if (run.isStale) return;
      if (!found) return this.rows.replaceChildren(emptyState({ drawing: 'person', text: NO_PERMISSION }));
      // filter makes a new array, so the sort leaves the one from find as it was. Contacts without
      // a family name compare as empty text and come first.
      this.contacts = found
        .filter(numberOf)
        .sort((one, other) => collator.compare(one.familyName ?? '', other.familyName ?? ''));
      this.search.disabled = false;
      this.showMatches();
    } catch (error) {
      log.warn('[CONTACTS] The address book could not be read.', error);
      if (run.isStale) return;
      this.rows.replaceChildren(failureState(() => this.connected(), 'Your contacts could not be read.'));
    }
  }

  private showMatches() {
    // An empty field matches everybody, since every text includes the empty string.
    const wanted = this.search.value.toLowerCase();
    const rows = this.contacts.filter(contact => searchKeyOf(contact).includes(wanted)).map(contactItem);
    if (rows.length) this.rows.replaceChildren(...rows);
    else this.rows.replaceChildren(emptyState({ drawing: 'search', text: 'No contacts found' }));
  }
}

export async function showContacts(screen: string = SCREEN_TYPE.Unknown, isIconButton = false) {
  // A second call while the contacts are already on top neither logs nor stacks another view.
  if (viewManager._getChildren().at(-1)?._view instanceof ContactsView) return;
  const parameters = { player_id: app.user.id, screen, icon_button: isIconButton };
  app.Managers.analytics.logEvent('social_contacts_button_clicked', parameters);
  await viewManager.push(new ContactsView());
}
