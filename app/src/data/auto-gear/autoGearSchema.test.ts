/*
 * Pins down how auto gear rules of any age come into the current form, get their wording and
 * section, and pass through JSON export and import. Most inputs are plain objects written in the
 * older or looser forms that stored data can have. The factory rules serve as samples for both the
 * sections and the round trip. Two cases feed a result back in, because a second pass must find
 * nothing left to do.
 */
import { expect, it, vi } from 'vitest'
import { getFactoryRules } from './autoGearDefaults'
import { autoRuleName, ruleSectionOf, summarizeLogicBlock, summarizeTriggers } from './autoGearNaming'
import { normalizeRules, normalizeTrigger, parseAddedByRuleMarker } from './autoGearSchema'
import { convertLegacyBatteryRule } from './logicBlocks'
import { exportPresetToJson, exportRuleToJson, parseImportedFile } from './services/presetStore'

/**
 * Answers with the fallback, so the expected summaries are the wordings built into the code and
 * depend on no language table.
 */
const t = (_key: string, fallback = '') => fallback

it('brings triggers into shape', () => {
  // "either" is translated to "or" and leaves no trace, while "moon" and "best" are replaced by
  // defaults and kept under `unknown`, so that saving the rule loses nothing.
  expect(normalizeTrigger({ type: 'moon', logicOperator: 'either', matchMode: 'best' })).toEqual({
    type: 'scenario',
    logicOperator: 'or',
    matchMode: 'any',
    values: [],
    numericValue: 0,
    unknown: { type: 'moon', matchMode: 'best' },
  })
  // A missing match mode becomes the first one of the trigger's own type, not a general "any".
  expect(normalizeTrigger({ type: 'shootingDays' }).matchMode).toBe('gt')
  // Kept by a version that did not know cameras.
  const older = { type: 'scenario', matchMode: 'absent', unknown: { type: 'camera' } }
  expect(normalizeTrigger(older)).toEqual({ ...normalizeTrigger({ type: 'camera' }), matchMode: 'absent' })
})

it('splits rules of the first form, and leaves out what is no rule', () => {
  // The second entry has both items and a computed action, so it yields two rules; the last has no
  // items and yields just the computed one.
  const rules = normalizeRules([
    null,
    {
      id: 'old',
      name: 'Old',
      addItems: [{ name: 'Bag', quantity: 2 }],
      computedActions: ['suggestChargers'],
    },
    { computedActions: ['suggestFizCables'], enabled: false },
  ])
  // A rule of the first form without triggers gets "always". Ids of computed rules are built from
  // the old id, or from "rule" where there is none.
  expect(rules).toMatchObject([
    { id: 'old', name: 'Old', triggers: [{ type: 'always' }], items: [{ name: 'Bag', qty: 2 }] },
    { id: 'old-computed-suggestChargers', name: 'Old (suggestChargers)', items: [] },
    { id: 'rule-computed-suggestFizCables', name: 'suggestFizCables', enabled: false },
  ])
  expect(normalizeRules(rules)).toEqual(rules)
  // The first holder keeps the id; the later one gets a generated id.
  expect(normalizeRules([{ id: 'a' }, { id: 'a' }])[1]?.id).not.toBe('a')
})

it('converts older logic blocks and puts them into words', () => {
  const older = { id: 'b', source: 'monitors_small', multiplier: -1, target: 'smallMonitorBattery' }
  // The second argument names the gear for a target key. Without it, the summary below falls back
  // to a general description.
  const block = convertLegacyBatteryRule(older, { smallMonitorBattery: 'Mine' })
  expect(block).toMatchObject({
    sources: [{ collection: 'monitors', multiplier: 1 }],
    target: { name: 'Mine' },
  })
  expect(summarizeLogicBlock(t, older)).toBe('Small monitors ×-1 → Battery for small monitors')
  expect(summarizeLogicBlock(t, { ...block, divisor: 2 })).toBe('Small monitors ÷ 2↑ → Mine')
  // A target that is no known key is taken as the name of the gear itself.
  expect(convertLegacyBatteryRule({ id: 'c', source: '?', target: 'Brick' }).target).toEqual({
    kind: 'fixed',
    name: 'Brick',
    category: 'Camera Batteries',
  })
})

it('moves the name of a rule out of a text', () => {
  const row = { name: 'Bag', notes: 'Spare [Added by rule: Rain ]  blue' }
  expect(parseAddedByRuleMarker(row, 'notes')).toBe(true)
  expect(row).toEqual({ name: 'Bag', notes: 'Spare blue', addedByRuleId: 'Rain', addedByRuleName: 'Rain' })
  // The first call filled `addedByRuleId`, and a row that has its rule already is left alone.
  expect(parseAddedByRuleMarker(row, 'notes')).toBe(false)
  // A marker with nothing but spaces names no rule.
  expect(parseAddedByRuleMarker({ notes: '[Added by rule:  ]' }, 'notes')).toBe(false)
})

it('summarizes, names and files rules', () => {
  const triggers = [
    { type: 'scenario', values: ['Rain', 'Snow', 'Heat', 'Wind'] },
    { type: 'shootingDays', numericValue: 5, logicOperator: 'or' },
    { type: 'camera', matchMode: 'present' },
    { type: 'always' },
  ]
  const items = ['Cover', 'Towel'].map((name) => ({ name, category: 'Media' }))
  const [rule] = normalizeRules([{ triggers, items: [...items, { name: 'Hub', category: 'Power' }] }])
  if (!rule) throw new Error('No rule')
  // Three values are written out and the rest counted, hence "+1" for four. The first trigger has
  // no operator, since nothing stands before it to join.
  expect(summarizeTriggers(rule.triggers, t)).toEqual([
    { text: 'any of', values: 'Rain, Snow, Heat +1' },
    { operator: 'OR', text: 'Shooting Days over 5' },
    { operator: 'AND', text: 'Camera is present' },
    { operator: 'AND', text: 'Always' },
  ])
  expect(autoRuleName(rule)).toBe('Rain +3 → Add Cover +2')
  // The one "Power" item decides the section, although two "Media" items come before it.
  expect(ruleSectionOf(rule)).toBe('Power & Charging')
  // Follows the order of the factory rules, so adding or moving one shifts this list too.
  expect(getFactoryRules().map(ruleSectionOf)).toEqual([
    'Power & Charging',
    'Smart Rules',
    'Power & Charging',
    'Monitoring Support',
    'Monitoring Support',
    'Power & Charging',
    'Smart Rules',
    'Monitoring',
    'Monitoring',
    'Smart Rules',
  ])
})

/**
 * Turns a refusal into its message, so that results and errors can be compared in the same way.
 */
const problem = (text: string) => {
  try {
    return parseImportedFile(text)
  } catch (error) {
    return (error as Error).message
  }
}

it('reads what it exports, and refuses every other file with a reason', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const rules = getFactoryRules()
  const preset = { id: '1', name: 'Doc', rules, createdAt: '', updatedAt: '' }
  // The preset's id and dates do not come back: `toEqual` would fail on them.
  expect(problem(exportPresetToJson(preset))).toEqual({ type: 'preset', name: 'Doc', rules })
  expect(problem(exportRuleToJson(rules[0] as (typeof rules)[0]))).toEqual({ type: 'rule', rule: rules[0] })
  const file = (fields: object) => JSON.stringify({ type: 'autoGearPreset', version: 1, ...fields })
  expect(problem(file({ rules: [], name: '' }))).toMatchObject({ name: 'Untitled Preset' })
  expect(problem(file({ rules: [] }))).toMatchObject({ name: 'Imported Preset' })
  // Both version and type are wrong here; the message shows that the version is checked first.
  expect(problem(file({ version: 2, type: '?' }))).toBe('Unsupported version')
  expect(problem(file({}))).toBe('missing rules array')
  expect(problem(file({ type: 'autoGearRule', rule: 1 }))).toBe('missing rule object')
  expect(problem(file({ type: 'x' }))).toBe('Unknown file type')
  expect(problem('[1')).toBe('Invalid JSON')
  expect(problem(file({ rules: Array(1001).fill({}) }))).toBe('Too many rules')
  // Spaces alone are no valid JSON either, so this message proves that the size is checked before
  // parsing.
  expect(problem(' '.repeat(2_000_001))).toBe('File too large')
  // Written as text because `__proto__` in an object literal would set the prototype and never
  // reach the JSON. 1e999 parses to Infinity, which ends up as 9999.
  const hostile = problem(
    '{"type":"autoGearRule","version":1,"rule":{"__proto__":{"enabled":1},"items":[{"name":"A","qty":1e999,"constructor":1}]}}',
  )
  expect(hostile).toMatchObject({ rule: { items: [{ name: 'A', qty: 9999 }] } })
  expect(JSON.stringify(hostile)).not.toMatch(/proto|constructor/)
})
