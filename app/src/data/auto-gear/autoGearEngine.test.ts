/*
 * Checks the path from a project to suggested gear: building the context, testing triggers,
 * running rules, copying items per camera, removing duplicates and merging evaluations. Early
 * tests call single steps with small hand-made input, while later ones send normalized rules and a
 * context through evaluateRules together with the shared catalog. Most expected values are worked
 * out from the input by hand, so a changed number points to a changed rule of counting. Inputs are
 * often partial on purpose, to pin what happens when a fact is missing.
 */
import { expect, it, vi } from 'vitest'
import type { Project } from '@/types'
import { computedActions } from './autoGearComputed'
import {
  buildPackageContext,
  buildProjectContext,
  computeShootingDays,
  emptyContext,
} from './autoGearContext'
import { evaluateRules, expandPerCamera } from './autoGearEngine'
import { type AutoGearTrigger, normalizeRules, normalizeTrigger } from './autoGearSchema'
import { evaluateTriggerChain, matchTrigger } from './autoGearTriggerMatcher'
import { evaluateCondition, findCatalogMatch, resolveRuleItem } from './catalogMatch'
import { dedupeSuggestions, excludedNames, indexRows } from './dedupeSuggestions'
import { resolveAlias } from './deviceLookup'
import { focusMonitorOf, resolveHardwareDefaults } from './hardwareDefaults'
import { extractProviderContext } from './providerContext'
import { mergeRuleEvaluations } from './ruleEvaluation'

/**
 * The least a project needs; the given fields are spread last and replace these.
 */
const project = (fields: Partial<Project>): Project => ({
  id: 'p',
  name: 'Film',
  categories: [],
  temporaryGear: [],
  ...fields,
})

// The gear list repeats, adds to and contradicts the packages here, so that the order and
// precedence of the sources show in the result.
it('reads packages, gear list, crew and schedule into one context', () => {
  const items = (...names: string[]) => names.map((name) => ({ id: name, name, quantity: 1 }))
  const context = buildProjectContext(
    project({
      categories: [
        { id: 'c', name: 'Camera', items: items('Old body', 'BODY') },
        { id: 'v', name: 'Video', items: items('Bolt TX', 'transmitter', 'Bolt RX') },
        { id: 'r', name: 'Monitoring', items: [{ id: 'x', name: 'Kit', quantity: 1, addedByRuleId: 'r' }] },
      ],
      crew: [{ id: '1', name: 'Ida', role: 'DIT' }],
      settings: {
        cameraPackages: [
          { id: 'a', camera: 'Body', battery: 'Brick', batteryCount: 4, rigging: { scenarios: ['Outdoor'] } },
          { id: 'b', camera: 'Body', battery: 'None', powerPrefs: { defaultSmallMonitor: ' Mine ' } },
        ],
      },
    }),
    {
      cameras: { Body: { weight_g: 2900, recordingMedia: [{ type: 'SD' }] } },
      batteries: { Brick: { mount_type: 'V-Mount' } },
    },
    'merged',
    { globalHardwareDefaults: { defaultFocusMonitor: 'Global' } },
  )
  // Both packages keep their "Body", while "BODY" from the gear list is dropped because names are
  // compared without case. "Kit" came from a rule and so stays out of the monitors. The bare name
  // "transmitter" is no wireless sender, as the pattern wants a space before that word. The focus
  // monitor is the built-in one and not "Global": package b brings hardware of its own, which
  // shuts out the global defaults altogether.
  expect(context).toMatchObject({
    cameras: ['Body', 'Body', 'Old body'],
    monitors: [],
    batteries: ['Brick'],
    batteryCount: 4,
    batteryMounts: ['V-Mount'],
    cameraWeightKg: 2.9,
    mediaSlotTypes: ['SD'],
    gearListWirelessTx: ['Bolt TX'],
    wirelessReceivers: ['Bolt RX'],
    crewRoles: ['DIT'],
    scenarios: ['Outdoor'],
    defaultSmallMonitor: 'Mine',
    defaultFocusMonitor: 'TV Logic F7HS',
  })
  // Without temporary packages this scope yields the empty context, not the facts of the project
  // around them.
  expect(buildProjectContext(project({}), null, 'temporary')).toEqual(emptyContext())
})

// Two packages alike but for their power preferences: only the first names its own hardware.
it('keeps the devices of one camera from the others', () => {
  const shared = {
    camera: 'Body',
    fizMotors: ['Motor'],
    monitoring: { videoDistribution: ['DoP Monitor 7"'] },
  }
  const own = {
    id: 'a',
    ...shared,
    powerPrefs: { defaultSmallMonitor: 'Mine', defaultFocusMonitor: 'Focus' },
  }
  const other = { id: 'b', ...shared }
  const hardware = { defaultSmallMonitor: 'For all', defaultFocusMonitor: 'Focus for all' }
  const base = buildProjectContext(project({ settings: { cameraPackages: [own, other] } }), null, 'merged', {
    globalHardwareDefaults: hardware,
  })
  // The base context itself carries "Mine", taken from the first package that overrides. The
  // second package must therefore fall back to hardwareOfAll, or it would inherit its neighbour's
  // monitor.
  const monitors = [own, other].map((entry) => buildPackageContext(entry, base, null).defaultSmallMonitor)
  expect(monitors).toEqual(['Mine', 'For all'])
  // Computed actions may suggest other gear as well, so only the monitors are compared. Both
  // actions get the base context and have to tell the packages apart themselves.
  const namesOf = (action: string) =>
    computedActions[action]
      ?.compute(base, null)
      .filter(({ category }) => category === 'Monitoring')
      .map(({ name }) => name)
  expect(namesOf('suggestFocusMonitor')).toEqual(['Focus', 'Focus for all'])
  expect(namesOf('suggestVideoDistributionMonitors')).toEqual(['Mine', 'For all'])
})

// Both ends of a period count: 1 to 3 June is a difference of two days plus one, so 3. A period
// without an end is a single day, which makes 4. The date "soon" adds nothing and causes the one
// warning.
it('counts shooting days, and skips dates that are none', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const shootingPeriods = [
    { start: '2026-06-01', end: '2026-06-03' },
    { start: '2026-06-10', end: '' },
    { start: 'soon', end: '' },
  ]
  const shootSchedule = { prepPeriods: [], returnDays: [], shootingPeriods }
  expect(computeShootingDays(project({ shootSchedule }))).toBe(4)
  expect(warn).toHaveBeenCalledOnce()
})

// The sources are not mixed field by field. With the override switched off, the package's own
// value is ignored although it is filled in; switched on, it wins.
it('takes all hardware from one source', () => {
  const own = { defaultIosVideo: 'Own', overrideHardwareDefaults: false }
  expect(resolveHardwareDefaults(own, { defaultIosVideo: 'Global' }).defaultIosVideo).toBe('Global')
  expect(resolveHardwareDefaults({ ...own, overrideHardwareDefaults: true }, {}).defaultIosVideo).toBe('Own')
})

// A focus monitor needs both a motor and a chosen monitor. "None" in the list of motors counts as
// no motor, and a blank choice gives a blank result, not a built-in name.
it.each([
  [{ fizMotors: ['ARRI cforce mini'] }, 'Own monitor', 'Own monitor'],
  [{ fizMotors: ['ARRI cforce mini'] }, '', ''],
  [{ fizMotors: ['None'] }, 'Own monitor', ''],
])('has a monitor for the focus of %j, where %j was chosen: %j', (fields, defaultFocusMonitor, monitor) => {
  expect(focusMonitorOf({ id: 'a', ...fields }, { defaultFocusMonitor })).toBe(monitor)
})

// A rental house keeps its bare id, while the user and crew members get marked ids that can be
// told from it. Three assignments give four categories here, and the arrays are compared in order.
it('names who supplies the gear', () => {
  const providerAssignments = [
    { type: 'rental', rentalHouseIds: ['house'] },
    { type: 'owned_user' },
    { type: 'crewmember', crewMemberId: 'ida' },
  ]
  expect(extractProviderContext([{ items: [{ providerAssignments }] }])).toEqual({
    projectProviders: ['house', '__owned__', '__crew_ida__'],
    providerCategories: ['rental', 'owned', 'crew', 'sub-rental'],
    hasSubRentalLinks: true,
    hasRentalGear: true,
    hasOwnedGear: true,
  })
})

// All rows meet the same context of one scenario, six shooting days and one filter. "outdoor"
// matches without regard to case, and "all" fails because "Studio" is missing. A trigger without
// values matches nothing. The context has no camera weight, and that must not pass for a weight of
// 0, which would be less than 5. The filter is an object, matched by its type.
it.each([
  [{ type: 'scenario', values: ['outdoor'] }, true],
  [{ type: 'scenario', values: ['Outdoor', 'Studio'], matchMode: 'all' }, false],
  [{ type: 'scenario', matchMode: 'any' }, false],
  [{ type: 'shootingDays', numericValue: 5 }, true],
  [{ type: 'shootingDays', matchMode: 'lt', numericValue: 5 }, false],
  [{ type: 'cameraWeight', matchMode: 'lt', numericValue: 5 }, false],
  [{ type: 'camera', matchMode: 'present' }, false],
  [{ type: 'slowMotion', matchMode: 'absent' }, true],
  [{ type: 'filter', values: ['ND'] }, true],
])('answers the trigger %j with %s', (trigger, verdict) => {
  const context = { scenarios: ['Outdoor'], shootingDays: 6, filters: [{ type: 'ND' }] }
  expect(matchTrigger(normalizeTrigger(trigger), context)).toBe(verdict)
})

// Each chain alternates values and operators. The first row gives (true and false) or true, hence
// true. The operator "not" means "and not": true joined to false by it is true, and false joined
// to true is false.
it.each([
  [[true, 'and', false, 'or', true], true],
  [[false, 'not', true], false],
  [[true, 'not', false], true],
  [[true, 'xor', true], false],
])('joins %j from left to right', (chain, verdict) => {
  const trigger = (value: unknown, logicOperator: unknown) =>
    normalizeTrigger({ type: 'slowMotion', matchMode: value ? 'present' : 'absent', logicOperator })
  const triggers: AutoGearTrigger[] = []
  // Values stand at even places, and each takes the operator just before it. The first has none,
  // so its operator is undefined.
  for (let index = 0; index < chain.length; index += 2) triggers.push(trigger(chain[index], chain[index - 1]))
  const [rule] = normalizeRules([{ triggers }])
  expect(evaluateTriggerChain(rule, { slowMotion: true })).toBe(verdict)
  // A rule that is switched off does not match, whatever its triggers say.
  expect(evaluateTriggerChain(rule && { ...rule, enabled: false }, { slowMotion: true })).toBe(false)
})

// One package but a minimum of 2 yields two copies. The fields perCamera and mode must be gone
// from the copies, as toEqual compares all fields that are set.
it('makes a copy of an item for each camera', () => {
  const item = { name: 'Slate', qty: 1, category: 'Camera', notes: '', perCamera: { minCount: 2 }, mode: 'x' }
  const packages = [{ id: 'a' }]
  expect(expandPerCamera(item, { _packagesRaw: packages })).toEqual([
    { name: 'Slate (Red)', qty: 1, category: 'Camera', notes: '', cameraAssignment: 'A Cam' },
    { name: 'Slate (Blue)', qty: 1, category: 'Camera', notes: '', cameraAssignment: 'B Cam' },
  ])
  const letter = { ...item, perCamera: { nameTemplate: '{letter}{letter}' } }
  const cameraLetters = new Map([['a', { index: 3, letter: 'D' }]])
  // The letter stored for the package goes before its position, so the first package is "D" here
  // and not "A". The template replaces each placeholder, not just the first.
  expect(expandPerCamera(letter, { _packagesRaw: packages, cameraLetters })[0]?.name).toBe('DD')
  // Without any packages there is still one copy, and the offset moves its letter from A to B.
  expect(expandPerCamera(letter, { _packageIndexOffset: 1 })[0]?.cameraAssignment).toBe('B Cam')
})

// Of five suggestions one is left. The "Tape" row belongs to no camera and so covers the one for A
// Cam too; the "Cable" row covers A and B but not C. These two are removed, "Bag" is excluded by
// name in any case, and "Arm" is a duplicate by the function passed last.
it('leaves out what is there, excluded or a duplicate', () => {
  const suggestion = (name: string, cameraAssignment?: string) => ({ name, cameraAssignment })
  const result = dedupeSuggestions(
    [
      suggestion('tape ', 'A Cam'),
      suggestion('Cable', 'A Cam'),
      suggestion('Cable', 'C Cam'),
      suggestion('Bag'),
      suggestion('Arm'),
    ],
    indexRows([
      { id: '1', name: 'Tape', quantity: 1 },
      { id: '2', name: 'Cable', quantity: 2, cameraAssignments: ['A Cam', 'B Cam'] },
    ]),
    excludedNames([{ itemName: 'bag' }]),
    ({ name }) => name === 'Arm',
  )
  expect(result).toEqual({
    deduped: [suggestion('Cable', 'C Cam')],
    removedCount: 2,
    excludedCount: 1,
    duplicateCount: 1,
  })
})

/**
 * Shared by the tests from here on. The camera's key differs from its name, and the chargers sit
 * one level down, so that lookups have to deal with both.
 */
const catalog = {
  cameras: { Body: { name: 'The Body', power: { watts: 40 } } },
  monitors: { Small: { screenSizeInches: 7 }, Large: { screenSizeInches: 17 } },
  accessories: { chargers: { Quad: { slots: 4 } } },
}

// A table is found by its name even inside "accessories", and a dotted property is followed into
// nested records: 40 watts are not 41, hence null.
it('finds devices by their table and properties', () => {
  expect(findCatalogMatch(catalog, 'chargers', { slots: 4 })?.key).toBe('Quad')
  expect(findCatalogMatch(catalog, 'cameras', { 'power.watts': 41 })).toBeNull()
  expect(resolveRuleItem({ kind: 'catalogMatch', category: 'cameras' }, catalog)?.name).toBe('The Body')
  expect(resolveRuleItem({ kind: 'fixed', name: ' ', fallbackName: 'Spare' }, catalog)?.name).toBe('Spare')
  expect(evaluateCondition({ a: 'Big one' }, { property: 'a', operator: 'contains', value: 'ONE' })).toBe(
    true,
  )
  // Inherited properties must not count. Read plainly, an empty object's "constructor" is Object,
  // and the condition would hold.
  expect(evaluateCondition({}, { property: 'constructor', value: Object })).toBe(false)
  // The name is trimmed and compared without case, and the result is trimmed too.
  expect(resolveAlias(' f-7h ', { 'F-7H': ' TV Logic ' })).toBe('TV Logic')
})

// Unknown parts must stop a rule instead of being read as missing facts. "moon" is in no context,
// so "absent" and "not" would otherwise both hold, and the rule would fire on something it cannot
// judge.
it.each([
  ['condition', 'moon', { triggers: [{ type: 'moon', matchMode: 'absent' }] }],
  ['condition', 'moon', { triggers: [{ type: 'always' }, { type: 'moon', logicOperator: 'not' }] }],
  ['condition', 'camera nearby', { triggers: [{ type: 'camera', matchMode: 'nearby', values: ['Body'] }] }],
  ['action', 'swap', { action: 'swap' }],
])('runs no rule with the unknown %s "%s", and keeps what came', (part, name, fields) => {
  const file = { id: 'r', triggers: [{ type: 'always' }], items: [{ name: 'Umbrella' }], ...fields }
  // Normalized, saved as JSON and normalized again: the unknown part has to survive the round
  // trip, or the rule would change its meaning after being stored.
  const rules = normalizeRules(JSON.parse(JSON.stringify(normalizeRules([file]))))
  const context = { ...emptyContext(), cameras: ['Body'] }
  const { items, evaluation } = evaluateRules({ rules, context })
  expect(items).toEqual([])
  expect(evaluation.unfiredRules).toEqual([
    { ruleId: 'r', reason: 'error', errorMessage: `Unknown ${part} "${name}"` },
  ])
  // A rule that is switched off reports no match, not an error, as its unknown part plays no role.
  const off = evaluateRules({ rules: rules.map((rule) => ({ ...rule, enabled: false })), context })
  expect(off.evaluation.unfiredRules).toEqual([{ ruleId: 'r', reason: 'noMatch' }])
})

// The monitor "Small" is chosen in a package and also stands on the gear list as "small" with a
// quantity of 3. Both mean the same device, so the result is 3, neither 1 nor 4. The batteries of
// both packages add up: 4 + 2 = 6.
it('counts each unit of a row, and all batteries of a camera', () => {
  const count = (collection: string) => ({
    id: collection,
    sources: [{ collection }],
    target: { kind: 'fixed', name: collection },
  })
  const rules = normalizeRules([
    { triggers: [{ type: 'always' }], action: 'dynamic', logicBlocks: ['monitors', 'batteries'].map(count) },
  ])
  const context = buildProjectContext(
    project({
      categories: [{ id: 'm', name: 'Monitoring', items: [{ id: 's', name: 'small', quantity: 3 }] }],
      settings: {
        cameraPackages: [
          { id: 'a', camera: 'Body', monitor: 'Small', battery: 'Brick', batteryCount: 4 },
          { id: 'b', camera: 'Body', battery: 'Brick', batteryCount: 2 },
        ],
      },
    }),
    catalog,
  )
  expect(evaluateRules({ rules, context, deviceCatalog: catalog }).items).toMatchObject([
    { name: 'monitors', qty: 3 },
    { name: 'batteries', qty: 6 },
  ])
})

// The category "Camera" also holds a card reader. "Body" counts because the catalog knows it as a
// camera, and "My own camera" because a package chose it, though the catalog lacks it. The reader
// is neither, which leaves 2.
it('counts cameras, not all that stands in their category', () => {
  const items = ['Body', 'Card reader'].map((name) => ({ id: name, name, quantity: 1 }))
  const context = buildProjectContext(
    project({
      categories: [{ id: 'c', name: 'Camera', items }],
      settings: { cameraPackages: [{ id: 'a', camera: 'My own camera' }] },
    }),
    catalog,
  )
  const block = { id: 'b', sources: [{ collection: 'cameras' }], target: { kind: 'fixed', name: 'Arm' } }
  const rules = normalizeRules([
    { id: 'r', triggers: [{ type: 'always' }], action: 'dynamic', logicBlocks: [block] },
  ])
  expect(evaluateRules({ rules, context, deviceCatalog: catalog }).items).toMatchObject([{ qty: 2 }])
})

it('counts devices for quantities, and goes on after a rule that fails', () => {
  const always = { triggers: [{ type: 'always' }] }
  // The catalog holds no such property; it follows from the screen size, so 7 inches pass the
  // filter and 17 do not.
  const small = { property: 'power.monitorSizeCategory', value: 'small' }
  const block = {
    id: 'b',
    sources: [{ collection: 'monitors', multiplier: 3, filter: small }, { collection: 'cameras' }],
    divisor: 4,
    target: { kind: 'catalogMatch', category: 'chargers', properties: { slots: 4 } },
  }
  // One rule for each outcome, with the failing one first, to show that those behind it still run.
  const rules = normalizeRules([
    { id: 'newer', ...always, computedAction: 'suggestTomorrow' },
    { id: 'count', ...always, action: 'dynamic', logicBlocks: [block] },
    { id: 'never', triggers: [{ type: 'scenario', values: ['Moon'] }] },
    { id: 'empty', ...always },
  ])
  const context = { ...emptyContext(), monitors: ['Small', 'Small', 'Large'], cameras: ['Body'] }
  const { items, evaluation } = evaluateRules({ rules, context, deviceCatalog: catalog })
  // Two small monitors times 3 make 6, and one camera makes 7; divided by 4 that is 1.75, rounded
  // up to 2. Were the large monitor counted as well, it would be 10 / 4, hence 3.
  expect(items).toMatchObject([{ name: 'Quad', qty: 2, category: 'Chargers', _addedByRule: 'count' }])
  expect(evaluation.unfiredRules).toEqual([
    { ruleId: 'newer', reason: 'error', errorMessage: 'Unknown action "suggestTomorrow"' },
    { ruleId: 'never', reason: 'noMatch' },
    { ruleId: 'empty', reason: 'noItems' },
  ])

  // A second run in which "never" fires after all and "empty" fails.
  const second = {
    ruleMatches: [{ ruleId: 'never', itemCount: 1, firedAt: 5, items: [] }],
    unfiredRules: [{ ruleId: 'empty', reason: 'error' as const, errorMessage: 'broken' }],
    evaluationTrace: [],
  }
  const merged = mergeRuleEvaluations(evaluation, second, items)
  // A rule that fired in either run counts as fired, so "never" leaves the unfired ones. For
  // "empty", unfired in both, the error of the second run replaces the milder "noItems" of the
  // first.
  expect(merged.ruleMatches.map(({ ruleId }) => ruleId)).toEqual(['count', 'never'])
  expect(merged.unfiredRules).toMatchObject([
    { ruleId: 'newer' },
    { ruleId: 'empty', reason: 'error', errorMessage: 'broken' },
  ])
})
