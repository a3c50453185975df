import type { Contact, ContactsPort } from '../platform';

type Numbers = [type: string, number: string][];

const person = (
  id: number,
  firstName: string,
  familyName: string,
  numbers: Numbers,
  email?: string,
): Contact => ({
  id: String(id),
  firstName,
  middleName: '',
  familyName,
  displayName: `${firstName} ${familyName}`,
  phoneNumbers: numbers.map(([type, value], index) => ({ id: `${id}-${index}`, type, value })),
  emails: email ? [{ id: `${id}-email`, type: 'home', value: email }] : [],
});

const CONTACTS = [
  person(1, 'Mina', 'Hartwell', [['mobile', '+1 555 0101']], 'mina@example.com'),
  person(2, 'Joss', 'Adeyemi', [
    ['mobile', '+1 555 0102'],
    ['work', '+1 555 0112'],
  ]),
  person(3, 'Petra', 'Lindqvist', [['mobile', '+1 555 0103']], 'petra@example.com'),
  person(4, 'Oskar', 'Brandt', [['home', '+1 555 0104']]),
  person(5, 'Yuki', 'Tanemura', [['mobile', '+1 555 0105']], 'yuki@example.com'),
];
const GRANTED = { read: true, write: true };

/** The address book of a desktop browser's phone. */
export const simulatedContacts: ContactsPort = {
  hasPermission: async () => GRANTED,
  requestPermission: async () => GRANTED,
  find: async () => CONTACTS,
  pick: async () => CONTACTS[0]!,
};
