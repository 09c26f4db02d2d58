export { LetterDialog } from './LetterDialog'
export { MarkdownLitePreview } from './MarkdownLitePreview'
export { useRecipientCheck } from './useRecipientCheck'
export { WaitingMail, WaitingMailNotice } from './WaitingMail'
