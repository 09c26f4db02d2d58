import { nameOfMember, useProjectMembers } from '@/core/collab/projectMembers'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { anything, type FeedChoice, kindOptions } from './activityFilter'

interface ActivityFiltersProps {
  projectId: string
  choice: FeedChoice
  onChange: (choice: FeedChoice) => void
}

const ownersFirst = (one: { role: string }, other: { role: string }) =>
  Number(other.role === 'owner') - Number(one.role === 'owner')

export function ActivityFilters({ projectId, choice, onChange }: ActivityFiltersProps) {
  const { t } = useTranslation()
  const members = useProjectMembers(projectId).data ?? []
  const set = (part: Partial<FeedChoice>) => onChange({ ...choice, ...part })
  return (
    <div className="activity-filters">
      <Select
        isView
        aria-label={t('activityFeed.person', 'Person')}
        value={choice.person}
        onChange={(person) => set({ person })}
        options={[
          { value: anything, label: t('activityFeed.everybody', 'Everybody') },
          ...members.toSorted(ownersFirst).map((member) => ({
            value: member.uid,
            label: nameOfMember(member) ?? member.uid.slice(0, 8),
          })),
        ]}
      />
      <Select
        isView
        aria-label={t('activityFeed.kind', 'Kind of change')}
        value={choice.kind}
        onChange={(kind) => set({ kind })}
        options={kindOptions(t)}
      />
      <DayField
        aria-label={t('activityFeed.first', 'From')}
        prefix={t('activityFeed.first', 'From')}
        value={choice.first}
        max={choice.last || undefined}
        onChange={(first) => set({ first })}
      />
      <DayField
        aria-label={t('activityFeed.last', 'Until')}
        prefix={t('activityFeed.last', 'Until')}
        value={choice.last}
        min={choice.first || undefined}
        onChange={(last) => set({ last })}
      />
    </div>
  )
}
