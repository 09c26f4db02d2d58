import { type CSSProperties, useMemo } from 'react'
import { Link } from 'react-router'
import { useRecords } from '@/core/records'
import { projectColorValue } from '@/data/projects'
import { projects } from '@/data/records/projects'
import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { projectsOfHouse } from '@/data/rental-houses'
import { useTranslation } from '@/i18n'
import { rentalStatusLabel } from '@/shared/components/rentalStatusLabel'
import { useHasPage } from '@/shared/contexts/registries'
import { formatDate } from '@/shared/utils/dates'

const dot = (color: string) => ({ '--dot': color }) as CSSProperties

/** Projects for which the house supplies gear. */
export function HouseProjects({ houseId }: { houseId: string }) {
  const { t } = useTranslation()
  const all = useRecords(projects)
  const linked = useMemo(
    () =>
      projectsOfHouse(
        all.filter(({ deletedAt }) => !deletedAt),
        houseId,
      ),
    [all, houseId],
  )
  if (!linked.length) return null
  return (
    <section>
      <h3>{t('rentalHouses.projects', 'Linked Projects')}</h3>
      <ul className="ui-facts">
        {linked.map(({ id, name, color, client }) => (
          <li key={id}>
            <i
              className="dot"
              style={dot(`rgb(${color ? projectColorValue(color) : 'var(--v2-brand-primary)'})`)}
            />
            <Link className="clip" to={`/project/${encodeURIComponent(id)}`}>
              {name || t('project.untitled', 'Untitled project')}
            </Link>
            <span className="secondary clip">{client}</span>
          </li>
        ))}
      </ul>
    </section>
  )
}

const statusColor = (status: RentalTransaction['status']): string => {
  switch (status) {
    case 'active':
      return 'rgb(var(--v2-status-success))'
    case 'confirmed':
      return 'rgb(var(--v2-brand-primary))'
    case 'completed':
    case 'returned':
      return 'rgb(var(--v2-text-muted))'
    default:
      return 'rgb(var(--v2-status-warning))'
  }
}

/** What the user lends to this house; they are found by its name. */
export function HouseSubrentals({ name }: { name: string }) {
  const { t } = useTranslation()
  const hasPage = useHasPage('/subrentals')
  const linked = useRecords(rentalTransactions).filter(({ renter_name }) => renter_name === name)
  if (!linked.length) return null
  return (
    <section>
      <h3>{t('rentalHouses.subrentals', 'Linked Sub-Rentals')}</h3>
      <ul className="ui-facts">
        {linked.map(({ id, status, start_date, end_date }) => {
          const start = start_date ? formatDate(start_date) : t('rentalHouses.unknownDate', 'Unknown')
          const dates = end_date ? `${start} - ${formatDate(end_date)}` : start
          return (
            <li key={id}>
              <i className="dot" style={dot(statusColor(status))} />
              {hasPage ? (
                <Link to={`/subrentals?focus=rental:${encodeURIComponent(id)}`}>{dates}</Link>
              ) : (
                <span>{dates}</span>
              )}
              <span className="secondary">{rentalStatusLabel(t, status)}</span>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
