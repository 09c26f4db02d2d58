export { linkRefusal, type RefusalText } from './linkRefusal'
export { PostalCodeForm, type StillClosed } from './PostalCodeForm'
export { PublicDocument } from './PublicDocument'
export type { GuestTexts } from './useGuestLanguage'
