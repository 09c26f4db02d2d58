import { withSetsOfToday } from '@/core/owned-gear/sets'
import { addRecord, updateRecord } from '@/core/records'
import { createEmptyState } from '@/data/createEmptyState'
import { normalizePayload } from '@/data/normalize'
import { copyProject, type GearMode, withGearOf } from '@/data/projects'
import { copyWithOwnRows } from '@/data/projects/copyWithOwnRows'
import { type TemplateGroup, templateGroups } from '@/data/recordSection'
import { type ProjectTemplate, templateSections, templates } from '@/data/records/templates'
import { nowIso } from '@/shared/utils/plain'
import { holdsValue } from '@/shared/utils/shape'
import type { Project, ShootSchedule } from '@/types'
import { asOwnProject } from './asOwnProject'
import { createProject, findProject, hasChanged, updateProject } from './projectStore'
import { withoutJob, withoutRates } from './withoutJob'

/** Money stays behind until somebody wants it. */
export const groupsAtFirst = templateGroups.filter((group) => group !== 'budget')

/** The groups of which a project has something to offer to a template. */
export const templateGroupsOf = (project: Project): TemplateGroup[] =>
  templateGroups.filter((group) =>
    templateSections.some(({ field, inTemplates }) => inTemplates === group && holdsValue(project[field])),
  )

/** Keeps a project's set-up for new projects, with what somebody has chosen of the rest. */
export function saveAsTemplate(
  projectId: string,
  name: string,
  groups: readonly TemplateGroup[] = groupsAtFirst,
): ProjectTemplate | undefined {
  const project = findProject(projectId)
  if (!project) return undefined
  // Its people keep their ids: the project may get its gear back, and knows by them who brings it.
  const copy = asOwnProject(copyProject(project), project)
  const sections = templateSections.flatMap(({ field, inTemplates }) =>
    (inTemplates === true || groups.includes(inTemplates)) && copy[field] !== undefined
      ? [[field, copy[field]]]
      : [],
  )
  const setUp = withoutJob(Object.fromEntries(sections))
  return addRecord(
    templates,
    { ...(groups.includes('budget') ? setUp : withoutRates(setUp)), name },
    { place: 0 },
  )
}

/** What a template brings, with gear of its own. `copy` says what else gets new ids. */
function setUpOf(template: ProjectTemplate, copy = copyProject): Partial<Project> {
  const { description, tags, lastUsed, useCount, createdAt, updatedAt, ...setUp } = template
  // Templates come from files too: their sections get the shape that every stored project has.
  const { projects } = normalizePayload({ ...createEmptyState(), projects: [setUp as Project] })
  const { categories = [], temporaryGear = [], ...others } = withoutJob(copy(projects[0] as Project))
  return {
    ...others,
    categories: withSetsOfToday(categories),
    temporaryGear: withSetsOfToday(temporaryGear),
  }
}

const noteUse = ({ id, useCount }: ProjectTemplate, options = {}) =>
  updateRecord(templates, id, { lastUsed: nowIso(), useCount: (Number(useCount) || 0) + 1 }, options)

/** The days that somebody has entered become the first shoot of the template's schedule. */
function withDays(shape?: ShootSchedule, entered?: ShootSchedule): ShootSchedule | undefined {
  const [days] = entered?.shootingPeriods ?? []
  if (!shape || !days) return entered ?? shape
  const [first, ...later] = shape.shootingPeriods
  return { ...shape, shootingPeriods: [{ ...first, ...days }, ...later] }
}

/** Starts a project from a template; `draft` has what the person entered. */
export function createFromTemplate(template: ProjectTemplate, draft: Partial<Project>): Project {
  const setUp = setUpOf(template, copyWithOwnRows)
  const shootSchedule = withDays(setUp.shootSchedule, draft.shootSchedule)
  const project = createProject({ ...setUp, ...draft, ...(shootSchedule && { shootSchedule }) })
  noteUse(template)
  return project
}

/** Puts the gear of a template into a project that is there; answers nothing where that changes nothing. One step back takes it out again. */
export function applyTemplate(
  projectId: string,
  template: ProjectTemplate,
  mode: GearMode,
  actionDescription: string,
): Project | undefined {
  const setUp = setUpOf(template)
  const apply = () =>
    updateProject(projectId, (current) => withGearOf(current, setUp, mode), { actionDescription })
  if (!hasChanged(projectId, apply)) return undefined
  noteUse(template, { isAutomatic: true })
  return findProject(projectId)
}
