import { Plus, X } from 'lucide-react'
import { useProjectAccess } from '@/core/collab'
import { useProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { ButtonLink, Combobox, IconButton } from '@/shared/components'
import { documentIcon } from './documentIcon'
import { useDocumentViewer } from './useDocumentViewer'
import './LinkedDocuments.css'

interface LinkedDocumentsProps {
  projectId: string
  documentIds: readonly string[] | undefined
  onChange: (change: (ids: readonly string[]) => string[]) => void
}

/** Documents of a project where they are needed: a press shows the newest version. What was deleted doesn't stand there. */
export function LinkedDocuments({ projectId, documentIds = [], onChange }: LinkedDocumentsProps) {
  const { t } = useTranslation()
  const { canEdit } = useProjectAccess(projectId)
  const documents = useProject(projectId)?.documents ?? []
  const linked = documentIds.flatMap((id) => documents.find((document) => document.id === id) ?? [])
  const { open, viewer } = useDocumentViewer(projectId, linked)
  const others = documents.filter((document) => !linked.includes(document))
  return (
    <div className="linked-documents">
      {linked.length > 0 && (
        <ul>
          {linked.map((document) => {
            const Icon = documentIcon(document)
            const name = document.file_name
            return (
              <li key={document.id}>
                <button type="button" onClick={() => open(document)}>
                  <Icon aria-hidden="true" />
                  <span className="clip">{name}</span>
                </button>
                {canEdit && (
                  <IconButton
                    icon={X}
                    size="sm"
                    label={t('documents.link.remove', 'Take {name} off', { name })}
                    onClick={() => onChange((ids) => ids.filter((id) => id !== document.id))}
                  />
                )}
              </li>
            )
          })}
        </ul>
      )}
      {canEdit && others.length > 0 && (
        <Combobox
          label={t('documents.link.choose', 'Add a document of the project')}
          value={null}
          onChange={(chosen) => chosen && onChange((ids) => [...ids.filter((id) => id !== chosen), chosen])}
          options={others.map((document) => ({ value: document.id, label: document.file_name }))}
        />
      )}
      {canEdit && !documents.length && (
        <ButtonLink icon={Plus} to="?tab=documents">
          {t('documents.add', 'Add document')}
        </ButtonLink>
      )}
      {viewer}
    </div>
  )
}
