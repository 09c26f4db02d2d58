// Confirms orders and hands out delivery notes.

export { confirmOrder, deliverOrder, markDelivered, markReturned } from './create'
export {
  finalizeDeliveryNote,
  finalizeOrderConfirmation,
  finishOrderPapers,
} from './numbers'
export { collectOrderPaper, generateDeliveryNotePdf, generateOrderConfirmationPdf } from './paperOf'
