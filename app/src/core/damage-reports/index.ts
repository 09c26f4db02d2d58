export * from './damageReports'
