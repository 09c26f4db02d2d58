import { generateId } from '@/shared/utils/generateId'
import { isRecord } from '@/shared/utils/plain'
import type { AppState, Category, CrewMember, OpenRecord, Project } from '@/types'
import { list, mapList, withFields } from '../normalizers/shape'
import type { Examination, Finding } from './examination'

type IdMap = ReadonlyMap<string, string>

const isIdField = (field: string) => field === 'id' || /Ids?$/.test(field)

/** Follows renamed rows through whatever else names them: setups, cases, older versions. */
function followIds<T>(value: T, ids: IdMap, isId = false): T {
  if (typeof value === 'string') return ((isId && ids.get(value)) || value) as T
  if (Array.isArray(value)) return mapList(value, (entry) => followIds(entry, ids, isId)) as T
  if (!isRecord(value)) return value
  const fields = Object.entries(value).map(([field, entry]) => [
    field,
    followIds(entry, ids, isIdField(field)),
  ])
  return withFields<OpenRecord>(value, Object.fromEntries(fields)) as T
}

/** Every project, category, row, template, contact, device and owned item has an id that nothing else has. */
export function examineIds(state: AppState): Examination {
  const findings: Finding[] = []
  const seen = new Set<string>()

  const claim = <T extends OpenRecord>(
    entry: T,
    path: () => string,
    onRename?: (old: string, id: string) => void,
  ): T => {
    if (!isRecord(entry)) return entry
    const old = entry.id
    if (typeof old === 'string' && old && !seen.has(old)) {
      seen.add(old)
      return entry
    }
    const id = generateId()
    seen.add(id)
    const isDuplicate = typeof old === 'string' && old !== ''
    if (isDuplicate) onRename?.(old, id)
    findings.push({
      issue: isDuplicate ? `${path()} has the ID of another record: ${old}` : `${path()} has no valid ID`,
      repair: `Generate new ID for ${path()}`,
      log: `${isDuplicate ? 'Fixed duplicate ID' : 'Generated new ID'} for ${path()} (old: ${old || 'none'})`,
    })
    return { ...entry, id }
  }

  const nameCrewMember = (member: CrewMember, projectId: string): CrewMember => {
    if (!isRecord(member) || member.id) return member
    findings.push({
      issue: `Crew member without ID in project ${projectId}`,
      repair: `Generate ID for crew member in project ${projectId}`,
      log: `Generated ID for crew member in project ${projectId}`,
    })
    return { ...member, id: generateId() }
  }

  const claimProject = (stored: Project, index: number): Project => {
    if (!isRecord(stored)) return stored
    const project = claim(stored, () => `project[${index}]`)
    // A project imported twice shares its rows' ids with its twin; what names those rows in here has to follow.
    // Of two equal ids inside one project the first is meant, and that one stays.
    const own = new Set<unknown>()
    const renamed = new Map<string, string>()
    const claimOwn = <T extends OpenRecord>(entry: T, path: () => string): T => {
      const claimed = claim(entry, path, (old, id) => {
        if (!own.has(old)) renamed.set(old, id)
      })
      own.add(entry?.id)
      return claimed
    }
    const claimCategory = (stored: Category, place: number): Category => {
      const path = `project[${index}].category[${place}]`
      const category = claimOwn(stored, () => path)
      if (!isRecord(category) || !Array.isArray(category.items)) return category
      const items = mapList(category.items, (item, row) => claimOwn(item, () => `${path}.item[${row}]`))
      return items === category.items ? category : { ...category, items }
    }
    const fields: Partial<Project> = {}
    if (Array.isArray(project.categories)) fields.categories = mapList(project.categories, claimCategory)
    if (Array.isArray(project.crew))
      fields.crew = mapList(project.crew, (member) => nameCrewMember(member, project.id))
    if (renamed.size)
      for (const key of ['baseline', 'versionHistory', 'settings', 'logistics'])
        if (project[key]) fields[key] = followIds(project[key], renamed)
    return withFields(project, fields)
  }

  const claimAll = <T extends OpenRecord>(value: unknown, path: string): T[] =>
    mapList(list<T>(value), (entry, index) => claim(entry, () => `${path}[${index}]`))

  // The order matters: of two records with one id, the one visited first keeps it.
  const projects = mapList(list<Project>(state.projects), claimProject)
  const templates = claimAll<AppState['templates'][number]>(state.templates, 'template')
  const contacts = claimAll<AppState['contacts'][number]>(state.contacts, 'contact')
  const items = claimAll<AppState['deviceLibrary']['items'][number]>(
    state.deviceLibrary?.items,
    'deviceLibrary.items',
  )
  const ownedGear = claimAll<AppState['ownedGear'][number]>(state.ownedGear, 'ownedGear')
  const deviceLibrary = withFields(state.deviceLibrary, { items })
  return {
    findings,
    repaired: findings.length ? { ...state, projects, templates, contacts, deviceLibrary, ownedGear } : state,
  }
}
