import { IS_LOCAL, websiteUrl } from './environments';

/** Who answers notices of copyright infringement. */
export const COPYRIGHT_AGENT = IS_LOCAL
  ? {
      company: 'Norvan, Inc.',
      street: '100 Example Street',
      city: 'Exampleton, CA 90000',
      country: 'United States',
      email: 'copyright@norvan.example',
    }
  : {
      company: import.meta.env.VITE_COPYRIGHT_COMPANY as string,
      street: import.meta.env.VITE_COPYRIGHT_STREET as string,
      city: import.meta.env.VITE_COPYRIGHT_CITY as string,
      country: import.meta.env.VITE_COPYRIGHT_COUNTRY as string,
      email: import.meta.env.VITE_COPYRIGHT_EMAIL as string,
    };

/**
 * The texts below are put together while the module loads, so the name has to be known before
 * them.
 */
const { company } = COPYRIGHT_AGENT;

/**
 * The sentence in `law` is split so that its name can become a link to `address`. `before` ends
 * with a space and `after` starts with a comma, so the parts join without anything added.
 * `delivery` ends with a colon because the agent's details are meant to follow it. `as const`
 * makes the fields read-only for the compiler but doesn't freeze the object.
 */
export const COPYRIGHT_POLICY = {
  title: 'Notification of Copyright Infringement',
  principles: [
    `${company} respects the intellectual property of others and expects its users to do the same.`,
    `${company} may, at its discretion, disable or end the accounts of users who infringe the rights of others repeatedly.`,
  ],
  law: {
    before: 'Under the ',
    name: 'Digital Millennium Copyright Act of 1998',
    address: IS_LOCAL ? `${websiteUrl}/copyright` : (import.meta.env.VITE_COPYRIGHT_LAW_URL as string),
    after: `, ${company} answers claims of infringement on its sites and services, reached from any device, that are reported to its designated copyright agent.`,
  },
  howToReport: `If you own a copyright, or are authorized to act for its owner, report an infringement by completing the notice below and delivering it to that agent. ${company} will then act as it sees fit, which may include removing the material.`,
  noticeTitle: 'DMCA Notice of Alleged Infringement',
  noticeElements: [
    'Identify the copyrighted work that you claim has been infringed or, if there are several, give a representative list.',
    'Identify the infringing material that is to be removed or disabled, with enough information for us to find it: at least the address of the link where it is shown.',
    'Give your mailing address, your telephone number and, if you have one, your e-mail address.',
    'Include both of these statements: “I have a good-faith belief that the disputed use of the copyrighted material is not authorized by the copyright owner, its agent, or the law.” and “I state, under penalty of perjury, that the information in this notice is accurate and that I am the owner, or authorized to act for the owner, of the right that is allegedly infringed.”',
    'Give your full legal name and your electronic or physical signature.',
  ],
  delivery: 'Deliver the completed notice to the designated copyright agent:',
} as const;
