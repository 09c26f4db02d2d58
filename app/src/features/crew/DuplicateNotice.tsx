import { useMemo } from 'react'
import { updateProject } from '@/core/projects'
import { inOneStep, takeBack } from '@/core/records'
import { applyCrewDedupe, planCrewDedupe } from '@/data/contacts'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import type { Project } from '@/types'

/** Says who stands twice in the crew, and makes one row of them. */
export function DuplicateNotice({ project }: { project: Project }) {
  const { t, tPlural } = useTranslation()
  const plan = useMemo(() => planCrewDedupe(project.crew, true), [project.crew])
  const count = plan.reduce((sum, { sourceIds }) => sum + sourceIds.length, 0)
  if (!count) return null
  const names = plan.map(({ survivorId }) => project.crew?.find(({ id }) => id === survivorId)?.name)
  const merge = () => {
    const changes = inOneStep(
      () =>
        updateProject(
          project.id,
          (current): Project => applyCrewDedupe(current, planCrewDedupe(current.crew, true)),
        ),
      { description: t('project.crew.merged', 'Merge crew') },
    )
    showToast({
      type: 'success',
      message: tPlural('project.crew.mergedCount', count, {
        one: '{count} row merged',
        other: '{count} rows merged',
      }),
      action: { label: t('common.undo', 'Undo'), onClick: () => takeBack(changes) },
    })
  }
  return (
    <Notice tone="warning" className="m-4 mb-0">
      <span>{t('project.crew.twice', 'In the crew twice: {names}', { names: names.join(', ') })}</span>{' '}
      <Button size="sm" onClick={merge}>
        {t('contacts.merge.action', 'Merge')}
      </Button>
    </Notice>
  )
}
