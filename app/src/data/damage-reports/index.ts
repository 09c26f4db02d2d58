export * from './damageReports'
export * from './kinds'
export * from './words'
