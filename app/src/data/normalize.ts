import { isRecord } from '@/shared/utils/plain'
import { storeCameraLetters } from '@/shared/utils/project/cameraLetters'
import type {
  AppState,
  Category,
  CrewMember,
  OpenRecord,
  Project,
  ProjectTemplate,
  ShootSchedule,
} from '@/types'
import { normalizeDeviceLibrary } from './normalizers/deviceLibraryNormalizer'
import { mergeDuplicateCategories, normalizeCategories } from './normalizers/gearListNormalizer'
import { normalizeOwnedGearItem } from './normalizers/ownedGearNormalizer'
import { moveCameraSpecsToFirstPackage, normalizeProjectFields } from './normalizers/projectNormalizer'
import { upgradeShootSchedule } from './normalizers/scheduleNormalizer'
import { mapRecords, nameOf, withFields, withId, withNames } from './normalizers/shape'
import { renumberStoredVersions } from './normalizers/versionHistoryNormalizer'
import { entityRegistry } from './sync'

export interface ValidationResult {
  valid: boolean
  errors: string[]
}

const checkedByName = new Set(['projects', 'templates', 'contacts'])
const mayBeEmpty = new Set(['ownedGear', 'gearSets', 'externalEntityMappings', 'billingDrafts'])

/** A quick look at the outline of a state. What it refuses is no state of this application. */
export function validatePayload(state: unknown): ValidationResult {
  if (!isRecord(state)) return { valid: false, errors: ['The data is not a record'] }
  const errors: string[] = []
  const expect = (isKept: boolean, message: string) => {
    if (!isKept) errors.push(message)
  }
  const { history, contacts, deviceLibrary, version } = state
  expect(Array.isArray(state.projects), 'The projects are not a list')
  expect(Array.isArray(state.templates), 'The templates are not a list')
  expect(!history || isRecord(history), 'The history is not a record')
  expect(!contacts || Array.isArray(contacts), 'The contacts are not a list')
  expect(!deviceLibrary || isRecord(deviceLibrary), 'The device library is not a record')
  expect(version === undefined || Number.isFinite(Number(version)), 'The version is not a number')
  for (const { stateKey, shape } of entityRegistry) {
    if (!stateKey || shape !== 'list' || checkedByName.has(stateKey)) continue
    const value = state[stateKey]
    const isUnset = mayBeEmpty.has(stateKey) ? !value : value === undefined
    expect(isUnset || Array.isArray(value), `${stateKey} is not an array`)
  }
  return { valid: !errors.length, errors }
}

/** Projects of the first versions kept one flat list. */
const readCategories = ({ categories, gearList }: OpenRecord): unknown =>
  !Array.isArray(categories) && Array.isArray(gearList) && gearList.length
    ? [{ name: 'Gear', items: gearList }]
    : categories

function normalizeProject(stored: Project): Project {
  const project = withFields(withId(stored), {
    name: nameOf(stored.name),
    categories: mergeDuplicateCategories(normalizeCategories(readCategories(stored))),
    temporaryGear: normalizeCategories(stored.temporaryGear),
    ...(stored.shootSchedule && {
      shootSchedule: upgradeShootSchedule(stored.shootSchedule) as ShootSchedule,
    }),
    ...(stored.crew && { crew: mapRecords<CrewMember>(withNames(stored.crew), withId) }),
  })
  const moved = moveCameraSpecsToFirstPackage({ ...project })
  const isSame =
    moved.settings === project.settings && moved.projectRequirements === project.projectRequirements
  return storeCameraLetters(normalizeProjectFields(isSame ? project : moved))
}

const normalizeTemplate = (template: ProjectTemplate): ProjectTemplate =>
  Array.isArray(template.categories)
    ? withFields(withId(template), { categories: normalizeCategories(template.categories) as Category[] })
    : withId(template)

/** Brings every collection into the shape that the application counts on; what is in shape stays the same object. */
export function normalizePayload(state: AppState): AppState {
  const normalized = withFields(state, {
    projects: mapRecords(state.projects, normalizeProject),
    templates: mapRecords(state.templates, normalizeTemplate),
    deviceLibrary: normalizeDeviceLibrary(state.deviceLibrary),
    ownedGear: mapRecords(state.ownedGear, normalizeOwnedGearItem),
  })
  return renumberStoredVersions(normalized)
}
