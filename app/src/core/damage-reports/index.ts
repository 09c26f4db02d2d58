// Writes damage reports.

export * from './damageReports'
export { damagedGearOfReport, reportBeforeReturn } from './gearOfReport'
export * from './lostItems'
