import { useProjectAccess } from '@/core/collab'
import { updateProject, useProject } from '@/core/projects'
import { memberWithOtherRate } from '@/data/contracts'
import type { Contract } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { formatCurrency } from '@/shared/utils/currency'

/** Offers the crew list the day rate of a contract: the budget plans by the one that stands there. */
export function CrewRateHint({ contract: { projectId, formData } }: { contract: Contract }) {
  const { t } = useTranslation()
  const { canViewBudget } = useProjectAccess(projectId)
  const project = useProject(projectId)
  const member = project && canViewBudget ? memberWithOtherRate(project, formData) : null
  if (!member) return null
  const { dayRate } = formData.compensation
  const withRate = <Member extends { id: string }>(list: Member[] | undefined) =>
    list?.map((one) => (one.id === member.id ? { ...one, dayRate } : one))
  const take = () =>
    updateProject(
      projectId,
      (current) => ({
        ...current,
        crew: withRate(current.crew),
        temporaryCrew: withRate(current.temporaryCrew),
      }),
      { actionDescription: t('project.crew.edited', 'Edit crew') },
    )
  return (
    <p className="whole muted">
      {t('contracts.crewRate', 'The crew list and the budget count with {rate}.', {
        rate: formatCurrency(member.dayRate ?? 0),
      })}{' '}
      <Button data-edits size="sm" onClick={take}>
        {t('contracts.takeRate', 'Change it there, too')}
      </Button>
    </p>
  )
}
