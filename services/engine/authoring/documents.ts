/*
 * Builds the texts that writers read or agree to, serves them by name and records on the account
 * which ones were accepted. The accept route stores a document's uuid, and hasAccepted looks for
 * it when a template is copied and when the maintenance route lists what is still to be agreed to.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { z } from 'zod';
import type { AccountsApi, EngineDocument } from '../../../contracts/engine/accounts';
import type { CreationApi } from '../../../contracts/engine/creation';
import { type Account, signedInAccount } from '../../accounts';
import { checked, id } from '../../plumbing/checks';
import type { Handlers } from '../../plumbing/framework';
import { LIBRARY_FOLDER } from '../../sample-library';
import { refusal } from './own-draft';
import { labelOf } from './vocabulary';

const UPDATED = '2026-09-01T12:00:00.000Z';

/**
 * The items go into the HTML as they are, so they can carry tags of their own, such as the bold
 * openings below.
 */
const listOf = (items: string[]) => `<ul>${items.map(item => `<li>${item}</li>`).join('')}</ul>`;

const document = (
  uuid: string,
  alias: string,
  title: string,
  intro: string,
  items: string[],
): EngineDocument => ({
  uuid,
  alias,
  title,
  body: `<h1>${title}</h1><p>${intro}</p>${listOf(items)}`,
});

/**
 * Accounts remember the uuid and not the text. A new uuid asks everyone to agree again, while a
 * new text under the old one asks nobody.
 */
export const AGREEMENT = document(
  '5c1f0d52-7a34-4e8b-9c16-2b8e4d7f3a01',
  'Independent Writer Agreement',
  'Independent Creator Agreement',
  'This is what you and Norvan agree on when you publish.',
  [
    '<b>Your story is yours.</b> You keep the rights in what you write.',
    '<b>Norvan may show it</b> to its readers, alone and in live rooms.',
    '<b>Publish only what you may.</b> That goes for your cover too.',
  ],
);

/**
 * Has to be accepted before a template that requires it can be copied.
 */
export const TEMPLATE_TERMS = document(
  '9e6b27c4-03d8-4f51-a7e2-64c1b90d8f02',
  'template-terms',
  'Before you make it yours',
  'You get your own copy of this story, to change as you like.',
  [
    '<b>Every word is yours to rewrite.</b> Nobody sees your copy until you publish it.',
    '<b>Characters and places are on loan.</b> Use them in this story only.',
    '<b>Your story is listed as a spin-off</b>, and the template’s author gets a share of what it earns.',
  ],
);

/**
 * Read once, while the module loads. A missing folder stops the import, and a sound added later is
 * listed after a restart.
 */
const sounds = readdirSync(join(LIBRARY_FOLDER, 'audio')).filter(file => file.endsWith('.mp3'));

const CREDITS = document(
  '1d84a9f6-b2c7-4039-8e5a-f7036c2e1b03',
  'credits',
  'Music and sounds',
  'These were made for Norvan’s library.',
  sounds.map(file => labelOf(file.replace('.mp3', ''))),
);

/**
 * Takes a uuid or an alias, so both work in an address. An undefined name equals neither and ends
 * in the 404.
 */
function documentNamed(name: string | undefined) {
  const found = [AGREEMENT, TEMPLATE_TERMS, CREDITS].find(
    ({ uuid, alias }) => name === uuid || name === alias,
  );
  if (!found) throw refusal(404, 'No such document');
  return found;
}

/**
 * An account that has accepted nothing may lack the list altogether, which counts as empty.
 */
export const hasAccepted = ({ acceptedDocuments = [] }: Account, { uuid }: EngineDocument) =>
  acceptedDocuments.includes(uuid);

export function accept(account: Account, { uuid }: EngineDocument) {
  // The set keeps a document that is accepted twice from being listed twice.
  account.acceptedDocuments = [...new Set([...(account.acceptedDocuments ?? []), uuid])];
}

export const documents = {
  'GET /v1/documents/:name': call => {
    signedInAccount(call);
    return { document: documentNamed(call.params.name) };
  },

  '/v1/user/accept': checked({ uuids: z.array(id).max(20) }, call => {
    const account = signedInAccount(call);
    // Each uuid is looked up before it is stored, so the account gets none that belongs to no
    // document.
    for (const uuid of call.body.uuids) accept(account, documentNamed(uuid));
    return { success: true };
  }),

  'GET /v1/maintenance': call => ({
    documents: hasAccepted(signedInAccount(call), AGREEMENT)
      ? []
      : [{ uuid: AGREEMENT.uuid, updatedAt: UPDATED }],
  }),
} satisfies Handlers<AccountsApi & CreationApi>;
