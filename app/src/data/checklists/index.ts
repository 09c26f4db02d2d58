// What is ticked off before and after a shoot, and what never came back.

export {
  buildChecklistProjectBrief,
  buildChecklistPrompt,
  type ProposedLine,
  parseAiChecklistOutput,
} from './aiChecklist'
export { builtInTemplates, isBuiltIn } from './builtInTemplates'
export { type ChecklistGroup, checklistCategories, groupChecklistItemsByCategory } from './categories'
export { groupTasksByDay } from './days'
export { detectChecklistDepartments } from './departments'
export { collectGearOwnership, isBillable, lostRowsOf, type ReturnRow, returnRowsOf } from './gearOwnership'
export { dayCountFrom, findMissingItems, isOverdue, type MissingItem } from './missingItems'
export { announceOverdue, createNoticeBoard } from './overdueNotices'
export { type PickupRow, pickupGroupsOf, withPicked, withPickedUp } from './pickupRows'
export { planningLines } from './planningLines'
export {
  countReturnListChanges,
  finalizeReturn,
  type ReturnListKind,
  readReturnList,
  readReturnLists,
  removeReturnLists,
  reopenReturn,
  returnListOf,
  setInvoiced,
  setReturnCondition,
  subscribeToReturnLists,
  withStoredReturns,
  writeReturnList,
} from './returnLists'
export { type ChecklistSuggestion, linesForDepartments, splitSuggestions } from './suggestions'
export { type NewTask, withTasks } from './withTasks'
