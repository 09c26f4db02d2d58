export * from './damageReports'
export * from './lostItems'
