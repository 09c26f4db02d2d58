/** How the ids of all dates of a project begin. */
export const projectDates = 'project.shootSchedule.'

/**
 * What people edit one at a time in a shared project, named alike wherever it can be edited. Elements of lists are named
 * by their id, never by position.
 */
export const entityIds = {
  gearItem: (id: string) => `project.gearList.item:${id}`,
  crewMember: (id: string) => `project.crew.member:${id}`,
  place: (id: string) => `project.places.place:${id}`,
  budgetLine: (key: string) => `project.budget.line:${key}`,
  callSheetSection: (sheetId: string, section: string) => `project.callSheets.sheet:${sheetId}.${section}`,
  shot: (id: string) => `shot-${id}`,
  floorPlanNode: (id: string) => `floorPlanNode.${id}`,
} as const
