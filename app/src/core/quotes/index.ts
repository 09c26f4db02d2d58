export { addedToOrder, billAddedToOrder } from './addedToOrder'
export { AnsweredMeanwhile, acceptByHand, declineByHand, renewQuote } from './answerQuote'
export {
  invoicedBefore,
  orderToBill,
  readRentalOnQuotes,
  rentalBilledBefore,
  restToBill,
} from './billedWork'
export { cancelQuote } from './cancelQuote'
export { checkVatId } from './checkVatId'
export { contractTypeOf, withContractType } from './contractType'
export { createContractFromQuote } from './createContractFromQuote'
export {
  budgetOfQuote,
  createProjectFromQuote,
  gearOfQuote,
  projectOfQuote,
  takeBudgetOfQuote,
} from './createProjectFromQuote'
export { customerFrom, followCustomer, linesFor } from './customerOfQuote'
export { isForOtherJob, withDaysOfProject } from './daysOfOrder'
export { depositInvoiceOf, invoiceDeposit } from './depositInvoice'
export { deleteQuoteDrafts, forgetUntouchedQuote, isUntouchedQuote, noteQuoteMailed } from './editQuotes'
export { finishQuotes } from './finishQuotes'
export { asSent, hashQuote, isDepositUnsure, signatureOf } from './hashQuote'
export { convertToInvoice, invoiceOfQuote } from './invoiceQuote'
export { moveSoldRentals } from './moveSoldRentals'
export { copyQuote, createQuote, lastDayFrom, readQuoteSource } from './newQuote'
export { noteGearEarnings } from './noteGearEarnings'
export { noteSoldProjects } from './noteSoldProjects'
export { orderToPlan } from './orderedAs'
export { dropQuotePapers, findQuotePaper, nameQuotePapers, readQuotePdf, readSignedPdf } from './quoteFiles'
export { collectQuotePaper, makeQuotePdf } from './quotePaper'
export { getQuoteSettings, useQuoteSettings } from './quoteSettings'
export { saveAsTemplate } from './quoteTemplates'
export { keepTerms, readTerms } from './quoteTerms'
export { readRest } from './readRest'
export { findOlderOffers, isForOtherDays, planReplacement } from './replaceOffers'
export {
  draftOfOrder,
  findNewerOrder,
  findOrderPair,
  keepBothOrders,
  type OrderPair,
  replaceOrder,
} from './replaceOrder'
export {
  fillLetter,
  finishPendingQuotes,
  finishQueuedQuotes,
  linkOfQuote,
  reopenQuote,
  type SendPorts,
  sendQuote,
} from './sendQuote'
export { removeSignature, type SigningProblem, signQuote } from './signQuote'
