import { CLIENT_CONFIG } from '../config/client-config';
import { engineApiUrl, WRITER_REGISTRATION_LINK, WRITERS_SITE_ORIGINS } from '../config/environments';
import { app } from './registry';

/** The web page where a story is written after a template; without one, where writers register. */
export function writersPage(templateId?: string | null, otherPage?: string): string {
  const page = app.clientConfig.getObjectForKey(
    templateId ? CLIENT_CONFIG.EngineTemplateLink : CLIENT_CONFIG.EngineRegistrationLink,
  );
  const { url, override, includePlayerId } = page ?? {};
  const base =
    otherPage || url || (templateId ? `${engineApiUrl}/create/template/` : WRITER_REGISTRATION_LINK);
  if (override) return base;
  const { id, serverId } = app.user.userData;
  const segments = [templateId, includePlayerId === 1 && id].flatMap(part =>
    part ? encodeURIComponent(part) : [],
  );
  const address = [base.replace(/\/$/, ''), ...segments].join('/');
  // The site signs the writer in by the install's credential, so no other host may ever get it.
  const isOwnSite = URL.canParse(address) && WRITERS_SITE_ORIGINS.includes(new URL(address).origin);
  return isOwnSite ? `${address}?deviceId=${encodeURIComponent(serverId)}` : address;
}
