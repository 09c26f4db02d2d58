import { type Exactly, updateRecord } from '@/core/records'
import { type ProjectTemplate, templates as templateKind } from '@/data/records/templates'
import type { KnownState, Project } from '@/types'
import { getAppState } from '../state'
import { type ProjectWriteOptions, updateProject } from './projectStore'

/**
 * What a gear list belongs to: a project, or a template. Whoever shows or edits the list asks its holder, and looks for
 * no project.
 */
export interface GearHolder {
  id: string
  /** Days, people, versions and orders are a project's alone: a template's list offers nothing about them. */
  isTemplate: boolean
  /** Reads it out of a state: the same object until something of it changes. */
  readFrom: (state: KnownState) => Project | undefined
  /** As it is now, for code outside components. */
  find: () => Project | undefined
  /** Applies a copy-on-write updater; answers the holder as it is afterwards. */
  update: <Result extends Project>(
    updater: (current: Project) => Exactly<Project, Result>,
    options?: ProjectWriteOptions,
  ) => Project | undefined
}

export function projectHolder(projectId: string): GearHolder {
  const readFrom: GearHolder['readFrom'] = ({ projects }) => projects.find(({ id }) => id === projectId)
  return {
    id: projectId,
    isTemplate: false,
    readFrom,
    find: () => readFrom(getAppState()),
    update: (updater, options) => updateProject(projectId, updater, options),
  }
}

const asProjects = new WeakMap<ProjectTemplate, Project>()

/** A template as the functions of gear lists know a project: with both lists, also where it has none yet. */
function asProject(template: ProjectTemplate): Project {
  const { categories = [], temporaryGear = [] } = template
  const project = asProjects.get(template) ?? { ...template, categories, temporaryGear }
  asProjects.set(template, project)
  return project
}

export function templateHolder(templateId: string): GearHolder {
  const readFrom: GearHolder['readFrom'] = ({ templates }) => {
    const template = templates.find(({ id }) => id === templateId)
    return template && asProject(template)
  }
  const find = () => readFrom(getAppState())
  return {
    id: templateId,
    isTemplate: true,
    readFrom,
    find,
    update: (updater, { skipHistory, actionDescription, historyKey } = {}) => {
      updateRecord(
        templateKind,
        templateId,
        (template) => {
          const before = asProject(template)
          const after: ProjectTemplate = updater(before)
          return after === before ? template : after
        },
        {
          isAutomatic: skipHistory,
          description: actionDescription,
          field: historyKey && `${templateId}/${historyKey}`,
          history: templateId,
        },
      )
      return find()
    },
  }
}
