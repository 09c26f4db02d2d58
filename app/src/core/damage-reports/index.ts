// Writes damage reports.

export * from './damageReports'
export * from './lostItems'
