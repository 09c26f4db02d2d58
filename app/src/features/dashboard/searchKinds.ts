import { Folder } from 'lucide-react'
import { findContact, getContacts } from '@/core/contacts'
import { fieldMatcher, searchKind } from '@/core/search'
import { summaryOf } from '@/data/projects'
import { projects } from '@/data/records/projects'
import { FIELD_WEIGHTS } from '@/shared/utils/searchUtils'
import type { Project } from '@/types'

const textOf = (value: unknown): string | undefined => {
  if (Array.isArray(value)) return value.join(', ')
  if (typeof value === 'string') return value
  return undefined
}

/** What a project delivers counts before what older versions noted beside it. */
const matchProject = fieldMatcher((project: Project) => {
  const { cameraSpecs = {} } = project.projectRequirements ?? {}
  const contact = project.productionContactId ? findContact(project.productionContactId)?.name : undefined
  return [
    { key: 'name', value: project.name, weight: FIELD_WEIGHTS.name },
    { key: 'client', value: project.client, weight: FIELD_WEIGHTS.client },
    { key: 'location', value: project.location, weight: FIELD_WEIGHTS.location },
    { key: 'contact', value: contact, weight: FIELD_WEIGHTS.contact },
    { key: 'notes', value: project.notes, weight: FIELD_WEIGHTS.notes },
    { key: 'resolution', value: cameraSpecs.recordingResolution || textOf(project.resolution), weight: 0.8 },
    { key: 'aspectRatio', value: textOf(cameraSpecs.aspectRatio ?? project.aspectRatio), weight: 0.8 },
    { key: 'codec', value: cameraSpecs.codec || textOf(project.codec), weight: 0.8 },
    { key: 'framerate', value: cameraSpecs.baseFrameRate || textOf(project.framerate) },
  ]
})

export const searchKinds = [
  searchKind<Project>({
    id: 'project',
    title: (t) => t('quickSwitcher.projects', 'Projects'),
    icon: Folder,
    order: 30,
    page: '/',
    records: projects,
    readsAlso: () => [getContacts()],
    entriesOf: (project) => (project.deletedAt ? [] : [project]),
    match: matchProject,
    toResult: (project, { t }) => {
      const { dateText, itemCount } = summaryOf(project)
      return {
        id: project.id,
        name: project.name || t('project.untitled', 'Untitled project'),
        to: `/project/${encodeURIComponent(project.id)}`,
        place: [project.client, dateText, project.archived && t('archived.title', 'Archived')]
          .filter(Boolean)
          .join(', '),
        client: project.client,
        location: project.location,
        itemCount,
      }
    },
  }),
]
