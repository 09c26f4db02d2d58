import { createEmptyState } from '@/data/createEmptyState'
import { normalizePayload } from '@/data/normalize'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import type { Category, Project, ProjectTemplate } from '@/types'
import { setCollection } from '../state'
import { copyProject } from './newProject'
import { createProject, findProject } from './projectStore'

/** What a template takes over from a project: the set-up, not the client, the dates or the money. */
const sections = [
  'categories',
  'temporaryGear',
  'settings',
  'projectRequirements',
  'cartsAccessories',
  'autoGearMeta',
] as const

/** Nothing of a new project is approved or requested yet; what was struck out stays so. */
const notYetOrdered = (categories: readonly Category[]): Category[] =>
  categories.map((category) => ({
    ...category,
    items: category.items.map((item) =>
      item.status === 'canceled' ? item : { ...item, status: 'needed' as const },
    ),
  }))

/** Keeps a project's set-up for new projects. */
export function saveAsTemplate(projectId: string, name: string): ProjectTemplate | undefined {
  const project = findProject(projectId)
  if (!project) return undefined
  const copy = copyProject(project)
  const template: ProjectTemplate = {
    ...Object.fromEntries(
      sections.flatMap((section) => (copy[section] === undefined ? [] : [[section, copy[section]]])),
    ),
    id: generateId(),
    name,
    description: '',
    tags: [],
    lastUsed: null,
    useCount: 0,
    categories: notYetOrdered(copy.categories ?? []),
    temporaryGear: notYetOrdered(copy.temporaryGear ?? []),
  }
  setCollection<ProjectTemplate>('templates', (templates) => [template, ...templates])
  return template
}

/** Starts a project from a template; `draft` has what the person entered. */
export function createFromTemplate(template: ProjectTemplate, draft: Partial<Project>): Project {
  const { description, tags, lastUsed, useCount, createdAt, updatedAt, ...setUp } = template
  // Templates come from files too: their sections get the shape that every stored project has.
  const { projects } = normalizePayload({ ...createEmptyState(), projects: [setUp as Project] })
  const project = createProject({ ...copyProject(projects[0] as Project), ...draft })
  const used = { ...template, lastUsed: nowIso(), useCount: (Number(useCount) || 0) + 1 }
  setCollection<ProjectTemplate>('templates', (templates) =>
    templates.map((other) => (other.id === template.id ? used : other)),
  )
  return project
}
