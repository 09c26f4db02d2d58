export { createKnownPeople } from './findKnown'
export { parseCSVContacts } from './parseCsvContacts'
export type { ParsedContact, ParseResult } from './parsedContact'
export { parseVCardContacts } from './parseVCardContacts'
