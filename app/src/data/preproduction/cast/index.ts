export {
  type CastAvailability,
  type CastRoster,
  type CastStatus,
  computeCastAvailability,
  summarizeCast,
} from './castAvailability'
export * from './castEmails'
export { type CharacterDraft, readCharacterDraft } from './character'
export { planCastFromScript } from './characterCues'
