// Order confirmations and delivery notes, from draft to signature.

export { ordersOf } from './confirmedOrder'
export {
  applyFinalize,
  applyMarkDelivered,
  applyMarkReturned,
  createDeliveryNote,
  deliveryNoteSeedFromOrderConfirmation,
  deliveryNoteSeedFromQuote,
  type ListedUnits,
  sortDeliveryNotes,
} from './deliveryNote'
export { orderConfirmationOf, sortOrderConfirmations, withOrderTotals } from './orderConfirmation'
export { canMoveDeliveryNote, canMoveOrderConfirmation } from './statuses'
