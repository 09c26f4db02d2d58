export { canMoveDeliveryNote, canMoveOrderConfirmation } from './statuses'
