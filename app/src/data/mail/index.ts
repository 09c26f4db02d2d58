export { emailIdempotencyKey } from './emailIdempotencyKey'
export type { EmailQueueEntry, EmailType, MailFailure, MailFile, MailInput } from './queuedMail'
export { hasLink, withLink } from './withLink'
