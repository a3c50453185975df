/*
 * Passes address-book requests to the platform's contacts plugin through `ask`, which looks the
 * plugin up at each call and fails when there is none.
 */
import type { Contact, ContactsPort, Platform } from '../platform/platform';

declare module '../app/registry' {
  interface App {
    contacts: Contacts;
  }
}

const FIELDS: (keyof Contact)[] = [
  'displayName',
  'firstName',
  'middleName',
  'familyName',
  'phoneNumbers',
  'emails',
];

/** The phone's address book. What it answers stays on the device. */
export class Contacts {
  constructor(private readonly platform: Platform) {}

  hasPermission = () => this.ask(contacts => contacts.hasPermission());
  requestPermission = () => this.ask(contacts => contacts.requestPermission());
  find = () => this.ask(contacts => contacts.find(FIELDS));
  pick = () => this.ask(contacts => contacts.pick());

  private async ask<Answer>(use: (contacts: ContactsPort) => Promise<Answer>): Promise<Answer> {
    // Inside an async method this rejects the promise instead of throwing at the caller, so one
    // `catch` covers a missing plugin and a failed request.
    if (!this.platform.contacts) throw new Error('The contacts plugin is unavailable.');
    return use(this.platform.contacts);
  }
}
