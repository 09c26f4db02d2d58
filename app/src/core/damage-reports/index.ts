// Writes damage reports.

export * from './damageReports'
export { damagedGearOfReport } from './gearOfReport'
export * from './lostItems'
