/*
 * Links documents of the project to one call sheet and lets the user decide whether the paper
 * names them. The id list is changed by applying a function to the current sheet inside editSheet,
 * so the change builds on the latest list and not on the one last rendered. With no linked
 * document the switch is hidden.
 */
import { useTranslation } from '@/i18n'
import { ToggleSwitch } from '@/shared/components'
import { LinkedDocuments } from '@/shared/components/documents/LinkedDocuments'
import type { SectionProps } from './sectionProps'

/** Permits, maps and the like for this day. Others learn of them only where somebody says so. */
export function DocumentsSection({ project, sheet, editSheet }: SectionProps) {
  const { t } = useTranslation()
  // A missing flag counts as false, so a changed list passes keepsPaper as true until naming is
  // switched on, and as false from then on.
  const { documentIds, namesDocuments = false } = sheet
  return (
    <>
      <LinkedDocuments
        projectId={project.id}
        documentIds={documentIds}
        onChange={(change) =>
          editSheet((current) => ({ ...current, documentIds: change(current.documentIds ?? []) }), {
            keepsPaper: !namesDocuments,
          })
        }
      />
      {Boolean(documentIds?.length) && (
        <ToggleSwitch
          label={t('callSheet.documents.onPaper', 'Name them on the paper and its public link')}
          checked={namesDocuments}
          onChange={() => editSheet((current) => ({ ...current, namesDocuments: !namesDocuments }))}
        />
      )}
    </>
  )
}
