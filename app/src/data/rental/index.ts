export {
  buildRentalPickupReturnReminders,
  listRentalLegs,
  type RentalLeg,
  type RentalPickupReturnReminder,
  rentalReminderPrefix,
} from './pickupReminders'
