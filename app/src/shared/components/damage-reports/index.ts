export { DamageReports, type FoundGear } from './DamageReports'
export { DamageStatus, damageStatusLevels } from './DamageStatus'
export { damageTitle } from './damageTitle'
