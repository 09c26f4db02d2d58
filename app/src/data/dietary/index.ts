export { dietaryLabel } from './dietaryLabel'
