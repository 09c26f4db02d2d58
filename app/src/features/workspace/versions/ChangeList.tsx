import { type ChangedField, categoryDisplayName } from '@/data/projects'
import { type Translate, useTranslation } from '@/i18n'
import type { Project, ProjectSnapshot } from '@/types'
import { useExportSources } from '../export/useExportSources'
import { type ListedChange, listChanges } from './listChanges'

const signs = {
  added: { sign: '+', tone: 'text-success' },
  modified: { sign: '~', tone: 'text-info' },
  removed: { sign: '−', tone: 'text-error' },
}

const fieldName = (t: Translate, field: ChangedField): string =>
  ({
    name: t('diff.field.name', 'Name'),
    quantity: t('diff.field.quantity', 'Qty'),
    details: t('diff.field.details', 'Details'),
    status: t('diff.field.status', 'Status'),
    providers: t('diff.field.providers', 'Provider'),
    price: t('diff.field.price', 'Price a day'),
  })[field]

function textOf(t: Translate, { changes = {}, movedFrom, categoryName }: ListedChange): string {
  const parts = Object.entries(changes).map(([field, { from, to }]) => {
    const name = fieldName(t, field as ChangedField)
    if (from === to) return `${name}: ${t('diff.field.changed', 'changed')}`
    const show = (value: string | number) => {
      if (value === '') return '–'
      if (field === 'status') return t(`status.${value}`, String(value))
      return value
    }
    return `${name}: ${show(from)} → ${show(to)}`
  })
  const place = categoryDisplayName(t, categoryName)
  return [movedFrom ? `${categoryDisplayName(t, movedFrom)} → ${place}` : place, ...parts].join(', ')
}

interface ChangeListProps {
  /** The project whose crew supplies some of the gear. */
  project: Project
  before: ProjectSnapshot
  after: ProjectSnapshot
}

/** What became of a gear list between two of its states. */
export function ChangeList({ project, before, after }: ChangeListProps) {
  const { t } = useTranslation()
  const { providerNames } = useExportSources()
  const changes = listChanges(before, after, { ...providerNames, project, t })
  if (!changes.length)
    return <p className="secondary">{t('workspace.versions.same', 'Both gear lists are the same.')}</p>
  const typeName = {
    added: t('diff.legend.added', 'Added'),
    modified: t('diff.legend.modified', 'Modified'),
    removed: t('diff.legend.removed', 'Removed'),
  }
  return (
    <ul className="version-rows">
      {changes.map((change) => {
        const { sign, tone } = signs[change.type]
        return (
          <li key={change.item.id}>
            <b className={tone} title={typeName[change.type]}>
              <span aria-hidden="true">{sign}</span>
              <span className="sr-only">{typeName[change.type]}</span>
            </b>
            <span>
              {change.item.quantity}× {change.item.name}
              <small className="muted">{textOf(t, change)}</small>
            </span>
          </li>
        )
      })}
    </ul>
  )
}
