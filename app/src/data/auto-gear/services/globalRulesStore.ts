import { autoGearGlobalRules } from '@/data/records/autoGear'
import { createUserSetting } from '@/data/storage'
import { stableStringify } from '@/shared/utils/stableStringify'
import { getFactoryRules } from '../autoGearDefaults'
import { type AutoGearRule, normalizeRules } from '../autoGearSchema'

/** The user's rules for all projects. Whoever never changed them has those of the current version. */
export const globalRules = createUserSetting<readonly AutoGearRule[]>({
  kind: autoGearGlobalRules,
  initial: getFactoryRules(),
  read: (stored) => (Array.isArray(stored) ? normalizeRules(stored) : undefined),
  writeWarning: {
    message: 'Failed to persist global rules to IDB',
    source: 'globalRulesStore.writeGlobalRules',
  },
  loadWarning: {
    message: 'globalRulesStore.hydrate failed; continuing with current cache',
    source: 'globalRulesStore',
  },
})

export const writeGlobalRules = (rules: readonly unknown[]) => globalRules.write(normalizeRules(rules))

/**
 * A short text that changes with the rules and their order. It tells a project that they are not what it saw last, so it
 * is the same on each device: rules that came from the server have their fields in another order.
 */
export function computeGlobalRulesHash(rules: readonly unknown[]): string {
  let hash = 5381
  for (const character of stableStringify(rules) ?? '')
    hash = (Math.imul(hash, 33) + character.charCodeAt(0)) | 0
  return (hash >>> 0).toString(16)
}
