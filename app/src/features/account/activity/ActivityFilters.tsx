import { ChevronDown } from 'lucide-react'
import { useRecords } from '@/core/records'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { useTranslation } from '@/i18n'
import { Button, Menu, Select } from '@/shared/components'
import { type ActivityKind, activityKindOptions } from '@/shared/components/activity/activityKinds'
import { withToggled } from '@/shared/utils/withToggled'
import type { ActivityChoice } from './activityChoice'

interface ChoiceMenuProps<Value extends string> {
  /** What the button says while nothing is chosen, which stands for all. */
  all: string
  options: readonly { value: Value; label: string; purpose?: string; detail?: string | undefined }[]
  chosen: readonly Value[]
  onChange: (chosen: Value[]) => void
}

/** A menu to choose several from. Its button has the name of the first, and how many others there are. */
function ChoiceMenu<Value extends string>({ all, options, chosen, onChange }: ChoiceMenuProps<Value>) {
  const [first = all] = options.flatMap(({ value, label }) => (chosen.includes(value) ? label : []))
  return (
    <Menu
      align="start"
      trigger={
        <Button>
          <span className="clip">{chosen.length > 1 ? `${first} +${chosen.length - 1}` : first}</span>
          <ChevronDown />
        </Button>
      }
      items={options.map(({ value, ...words }) => ({
        ...words,
        checked: chosen.includes(value),
        onSelect: () => onChange(withToggled(chosen, value)),
      }))}
    />
  )
}

interface ActivityFiltersProps {
  choice: ActivityChoice
  onChange: (choice: ActivityChoice) => void
}

/** When, of what kind and in which projects. */
export function ActivityFilters({ choice, onChange }: ActivityFiltersProps) {
  const { t, tPlural } = useTranslation()
  const shared = useRecords(sharedProjects)
  const all = useRecords(projects)
  const set = (part: Partial<ActivityChoice>) => onChange({ ...choice, ...part })

  const purposes: Record<ActivityKind, string> = {
    gear: t('account.activity.purpose.gear', 'Gear and categories that came, went or changed'),
    details: t('account.activity.purpose.details', 'Fields, dates and other lists of a project'),
    people: t('account.activity.purpose.people', 'Who joined, left or got another role'),
    versions: t('account.activity.purpose.versions', 'States of a project that were kept'),
  }
  const places = shared
    .filter(({ isLeft }) => !isLeft)
    .map(({ id }) => {
      const { name, deletedAt, archived } = all.find((one) => one.id === id) ?? {}
      return {
        value: id,
        label: name || t('project.untitled', 'Untitled project'),
        detail: deletedAt
          ? t('account.activity.inTrash', 'in the trash')
          : archived
            ? t('account.activity.archived', 'archived')
            : undefined,
      }
    })
  return (
    <div className="filters">
      <Select
        isView
        aria-label={t('account.activity.period', 'Period')}
        value={choice.days}
        onChange={(days) => set({ days })}
        options={[
          ...[7, 30, 90].map((count) => ({
            value: count,
            label: tPlural('account.activity.lastDays', count, {
              one: 'Last {count} day',
              other: 'Last {count} days',
            }),
          })),
          { value: 0, label: t('account.activity.always', 'All of it') },
        ]}
      />
      <ChoiceMenu
        all={t('activityFeed.kinds.all', 'All changes')}
        options={activityKindOptions(t).map((kind) => ({ ...kind, purpose: purposes[kind.value] }))}
        chosen={choice.kinds}
        onChange={(kinds) => set({ kinds })}
      />
      {places.length > 0 && (
        <ChoiceMenu
          all={t('account.activity.allProjects', 'All projects')}
          options={places}
          chosen={choice.projects}
          onChange={(ids) => set({ projects: ids })}
        />
      )}
    </div>
  )
}
