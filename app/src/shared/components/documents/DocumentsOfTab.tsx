import { updateProject, useProject } from '@/core/projects'
import type { DocumentLinks } from '@/data/records/project-sections/linkedDocuments'
import { useTranslation } from '@/i18n'
import { TabPage } from '../projects/TabPage'
import { LinkedDocuments } from './LinkedDocuments'
import './DocumentsOfTab.css'

interface DocumentsOfTabProps {
  projectId: string
  /** The field of the project that holds them. */
  field: DocumentLinks
}

/** The part of a tab that names documents of its project. */
export function DocumentsOfTab({ projectId, field }: DocumentsOfTabProps) {
  const { t } = useTranslation()
  return (
    <TabPage title={t('documents.title', 'Documents')}>
      <div className="ui-card documents-of-tab">
        <LinkedDocuments
          projectId={projectId}
          documentIds={useProject(projectId)?.[field]}
          onChange={(change) =>
            updateProject(projectId, (project) => ({ ...project, [field]: change(project[field] ?? []) }), {
              actionDescription: t('documents.link.step', 'Choose documents'),
            })
          }
        />
      </div>
    </TabPage>
  )
}
