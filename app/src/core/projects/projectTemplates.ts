import { withSetsOfToday } from '@/core/owned-gear/sets'
import { addRecord, updateRecord } from '@/core/records'
import { createEmptyState } from '@/data/createEmptyState'
import { normalizePayload } from '@/data/normalize'
import { copyProject, type GearMode, withGearOf, withoutJob } from '@/data/projects'
import { type ProjectTemplate, templateSections, templates } from '@/data/records/templates'
import { nowIso } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { createProject, findProject, hasChanged, updateProject } from './projectStore'

/** Keeps a project's set-up for new projects. */
export function saveAsTemplate(projectId: string, name: string): ProjectTemplate | undefined {
  const project = findProject(projectId)
  if (!project) return undefined
  const copy = withoutJob(copyProject(project))
  const sections = templateSections.filter((section) => copy[section] !== undefined)
  return addRecord(
    templates,
    { ...Object.fromEntries(sections.map((section) => [section, copy[section]])), name },
    { place: 0 },
  )
}

/** What a template brings, with ids of its own. */
function setUpOf(template: ProjectTemplate): Partial<Project> {
  const { description, tags, lastUsed, useCount, createdAt, updatedAt, ...setUp } = template
  // Templates come from files too: their sections get the shape that every stored project has.
  const { projects } = normalizePayload({ ...createEmptyState(), projects: [setUp as Project] })
  const { categories = [], temporaryGear = [], ...others } = withoutJob(copyProject(projects[0] as Project))
  return {
    ...others,
    categories: withSetsOfToday(categories),
    temporaryGear: withSetsOfToday(temporaryGear),
  }
}

const noteUse = ({ id, useCount }: ProjectTemplate, options = {}) =>
  updateRecord(templates, id, { lastUsed: nowIso(), useCount: (Number(useCount) || 0) + 1 }, options)

/** Starts a project from a template; `draft` has what the person entered. */
export function createFromTemplate(template: ProjectTemplate, draft: Partial<Project>): Project {
  const project = createProject({ ...setUpOf(template), ...draft })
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
