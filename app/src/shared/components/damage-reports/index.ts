export { DamageReports } from './DamageReports'
export { DamageStatus, damageStatusLevels } from './DamageStatus'
export { damageTitle } from './damageTitle'
