import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import type { Project } from '@/types'
import { useCrewDuplicateMerge } from './useCrewDuplicateMerge'

/** Says who stands twice in the crew, and makes one row of them. */
export function DuplicateNotice({ project }: { project: Project }) {
  const { t } = useTranslation()
  const { duplicateCount, names, mergeAllDuplicates } = useCrewDuplicateMerge(project)
  if (!duplicateCount) return null
  return (
    <Notice tone="warning" className="m-4 mb-0">
      <span>{t('project.crew.twice', 'In the crew twice: {names}', { names: names.join(', ') })}</span>{' '}
      <Button data-edits size="sm" onClick={mergeAllDuplicates}>
        {t('contacts.merge.action', 'Merge')}
      </Button>
    </Notice>
  )
}
