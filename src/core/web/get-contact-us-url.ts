import { CONTACT_FALLBACK_LINK } from '../../config/environments';
import { log } from '../log';

/** Address of the contact page, which a flag may move. */
export async function getContactUsUrl(flags: { get(name: string): Promise<unknown> }): Promise<string> {
  try {
    return String((await flags.get('contact_form_url')) || CONTACT_FALLBACK_LINK);
  } catch (error) {
    log.warn('[FLAGS] The contact page stays where it was.', error);
    return CONTACT_FALLBACK_LINK;
  }
}
