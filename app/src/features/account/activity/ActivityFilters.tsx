import { ChevronDown } from 'lucide-react'
import { useRecords } from '@/core/records'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { useTranslation } from '@/i18n'
import { Button, Menu, Select } from '@/shared/components'
import { type ActivityKind, activityKindOptions } from '@/shared/components/activity/activityKinds'
import { type ActivityChoice, withToggled } from './activityChoice'

interface ActivityFiltersProps {
  choice: ActivityChoice
  onChange: (choice: ActivityChoice) => void
}

/** "All projects", the name of the only one that is chosen, or how many are. */
function sayChosen(
  all: string,
  options: readonly { value: string; label: string }[],
  chosen: readonly string[],
) {
  if (!chosen.length) return all
  const names = options.filter(({ value }) => chosen.includes(value)).map(({ label }) => label)
  return chosen.length === 1 ? (names[0] ?? all) : `${names[0]} +${chosen.length - 1}`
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
  const kinds = activityKindOptions(t)
  const places = shared
    .filter(({ isLeft }) => !isLeft)
    .map(({ id }) => {
      const project = all.find((one) => one.id === id)
      return {
        value: id,
        label: project?.name || t('project.untitled', 'Untitled project'),
        state: project?.deletedAt
          ? t('account.activity.inTrash', 'in the trash')
          : project?.archived && t('account.activity.archived', 'archived'),
      }
    })
  const anyKind = t('activityFeed.kinds.all', 'All changes')
  const anyProject = t('account.activity.allProjects', 'All projects')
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
      <Menu
        align="start"
        trigger={
          <Button>
            <span className="clip">{sayChosen(anyKind, kinds, choice.kinds)}</span>
            <ChevronDown />
          </Button>
        }
        items={kinds.map(({ value, label }) => ({
          label,
          purpose: purposes[value],
          checked: choice.kinds.includes(value),
          onSelect: () => set({ kinds: withToggled(choice.kinds, value) }),
        }))}
      />
      {places.length > 0 && (
        <Menu
          align="start"
          trigger={
            <Button>
              <span className="clip">{sayChosen(anyProject, places, choice.projects)}</span>
              <ChevronDown />
            </Button>
          }
          items={places.map(({ value, label, state }) => ({
            label,
            detail: state,
            checked: choice.projects.includes(value),
            onSelect: () => set({ projects: withToggled(choice.projects, value) }),
          }))}
        />
      )}
    </div>
  )
}
