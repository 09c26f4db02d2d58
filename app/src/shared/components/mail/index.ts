export { LetterDialog } from './LetterDialog'
export { MarkdownLitePreview } from './MarkdownLitePreview'
export { WaitingMail, WaitingMailNotice } from './WaitingMail'
