export {
  addCategory,
  categoryIdOf,
  editCategory,
  restoreCategories,
  useExpenseCategories,
} from './categories'
export {
  answerCrewCost,
  type CrewCost,
  isCrewCost,
  refreshCrewCosts,
  useCrewCosts,
  useCrewNames,
  useProjectCosts,
} from './crewCosts'
export {
  actorOn,
  createExpense,
  deleteExpenses,
  editExpense,
  moveExpense,
  nextStepsOf,
  ownerToAskOf,
  payBill,
  withdrawPayment,
} from './editExpenses'
export { fetchHandedIn, moveHandedIn } from './handIn'
export { expenseOfImport, takeImportedReceipts } from './importedReceipts'
export { addToOwnedGear, linkOwnedGear, unlinkOwnedGear } from './ownedGear'
export { mealsInWeeks } from './paidByOwner'
export { isUnread, readExpense } from './readExpense'
export {
  addReceiptPages,
  arrangeReceiptPages,
  attachReceipt,
  detachReceipt,
  type ReceiptFailure,
  switchReceiptCut,
  type TakenReceipt,
  takeReceipts,
} from './receipts'
export {
  deleteExpenseSchedule,
  pauseExpenseSchedule,
  prepareScheduleAttachment,
  saveExpenseSchedule,
  writeDueExpenses,
} from './recurringExpenses'
export { fieldsOfCompany } from './tills'
export { bookTrip, computeTrip, tripOf } from './trips'
export { isWholePhoto, keepWholePhoto, readWholePhoto } from './wholePhotos'
