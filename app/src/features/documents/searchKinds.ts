import { FileText } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'

interface KeptDocument {
  project: Project
  document: ProjectDocument
}

const matchDocument = fieldMatcher(({ project, document }: KeptDocument) => [
  { key: 'name', value: document.file_name, weight: 2 },
  { key: 'notes', value: document.notes, weight: 0.8 },
  { key: 'project', value: project.name, isAround: true },
])

export const searchKinds = [
  searchKind<Project, KeptDocument>({
    id: 'document',
    title: (t) => t('documents.title', 'Documents'),
    icon: FileText,
    order: 85,
    page: '/project/:projectId',
    records: projects,
    entriesOf: (project) =>
      project.deletedAt ? [] : (project.documents ?? []).map((document) => ({ project, document })),
    match: matchDocument,
    toResult: ({ project, document }, { t }) => {
      const name = project.name || t('project.untitled', 'Untitled project')
      return {
        id: `${project.id}/${document.id}`,
        name: document.file_name,
        to: `/project/${encodeURIComponent(project.id)}?tab=documents&focus=document:${encodeURIComponent(document.id)}`,
        place: name,
        project: { id: project.id, name },
        date: document.updated_at,
      }
    },
  }),
]
