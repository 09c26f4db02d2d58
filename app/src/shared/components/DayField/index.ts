export { DayButton } from './DayButton'
export { DayField } from './DayField'
export { MomentField } from './MomentField'
