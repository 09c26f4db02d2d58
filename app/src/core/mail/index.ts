// Sends what people write, also when it was pressed without a network.

export { drainMails, finishByHand, type MailKind, type MailKinds } from './drainMails'
export { readWaitingMails, useWaitingMail, useWaitingMails } from './mailStore'
export {
  discardMail,
  type MailWay,
  type NewMail,
  noteSentByHand,
  readMailFiles,
  retryMail,
  sendMail,
  UnsendableMail,
  useMailWay,
} from './sendMail'
