import { dayNumber, toDay } from '@common/wallTime'
import { type CSSProperties, useMemo } from 'react'
import { Link } from 'react-router'
import { useRecords } from '@/core/records'
import { findGearBookedTwice, type GearUse } from '@/data/calendar'
import { isOutOfService } from '@/data/owned-gear'
import { projectColorValue } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { useRentalsAhead } from '@/shared/hooks/device/useRentalsAhead'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatDateSpan } from '@/shared/utils/dates'
import './GearWeeks.css'

interface GearWeeksProps {
  /** When it is booked, and by whom. */
  uses: readonly GearUse[]
  /** The own items that stand behind it: more units than there are can't go out. */
  owned: readonly OwnedGearItem[]
}

const shownDays = 42

/** The next six weeks of a thing: free, planned in the colour of the project, or booked twice. */
export function GearWeeks({ uses, owned }: GearWeeksProps) {
  const { t } = useTranslation()
  const today = dayNumber(useToday())
  const end = today + shownDays - 1
  const allProjects = useRecords(projects)
  const rentals = useRentalsAhead()
  const twice = useMemo(
    () => new Set(findGearBookedTwice(allProjects, owned, rentals, today).flatMap(({ days }) => days)),
    [allProjects, owned, rentals, today],
  )
  const shown = uses
    .filter(({ first, last }) => last >= today && first <= end)
    .sort((a, b) => a.first - b.first)
  const lookOf = ({ kind, id }: GearUse) => {
    if (kind === 'rental') {
      const rental = rentals.find((one) => one.id === id)
      const name = rental?.renter_name || rental?.name || t('ownedGear.rentedOut', 'Rented out')
      return {
        name,
        color: 'var(--v2-text-secondary)',
        to: `/subrentals?focus=rental:${encodeURIComponent(id)}`,
      }
    }
    const project = allProjects.find((one) => one.id === id)
    return {
      name: project?.name || t('project.untitled', 'Untitled project'),
      color: projectColorValue(project?.color),
      to: `/project/${id}?tab=gear-list`,
    }
  }
  const inColor = (color: string) => ({ '--p': color }) as CSSProperties
  // What is lost or broken is free on no day.
  if (!shown.length && owned.every(isOutOfService)) return null
  return (
    <section className="gear-weeks">
      <h3>{t('ownedGear.weeks.title', 'Next six weeks')}</h3>
      {/* The list below says the same in words. */}
      <div className="days" aria-hidden="true">
        {Array.from({ length: shownDays }, (_, index) => {
          const day = today + index
          const [use] = shown.filter(({ first, last }) => first <= day && day <= last)
          return (
            <i
              key={day}
              data-state={use ? (twice.has(day) ? 'twice' : 'planned') : undefined}
              style={use && inColor(lookOf(use).color)}
            />
          )
        })}
      </div>
      {shown.length ? (
        <ul className="ui-facts">
          {shown.map((use) => {
            const { name, color, to } = lookOf(use)
            const isTwice = Array.from(twice).some((day) => use.first <= day && day <= use.last)
            return (
              <li key={`${use.id} ${use.first}`}>
                <Link to={to}>
                  <i className="dot" style={inColor(color)} />
                  <span className="clip">
                    {use.units > 1 && `${use.units}× `}
                    {name}
                  </span>
                </Link>
                <span className={isTwice ? 'needs-care' : 'secondary'}>
                  {formatDateSpan(toDay(use.first), toDay(use.last))}
                  {isTwice && ', '}
                  {isTwice && <span>{t('ownedGear.weeks.twice', 'booked twice')}</span>}
                </span>
              </li>
            )
          })}
        </ul>
      ) : (
        <p className="secondary">{t('ownedGear.weeks.free', 'Free on all days')}</p>
      )}
    </section>
  )
}
