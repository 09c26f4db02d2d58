// Confirms orders and hands out delivery notes.

export { confirmOrder, deliverOrder, markDelivered, markReturned, setDeliveredLines } from './create'
export {
  finalizeDeliveryNote,
  finalizeOrderConfirmation,
  finishOrderPapers,
} from './numbers'
export { collectOrderPaper, generateDeliveryNotePdf, generateOrderConfirmationPdf } from './paperOf'
