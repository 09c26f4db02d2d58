import { Plus } from 'lucide-react'
import { wearSeverities } from '@/data/normalizers'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { type Translate, useTranslation } from '@/i18n'
import { Button, DeleteButton, Select, TextField } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { severityLabel } from '../words'
import type { GearFormPart } from './gearForm'

type Entry = NonNullable<OwnedGearItem['wear_log']>[number]

const isManual = ({ source }: Entry) => !source || source.kind === 'manual'

/** The part that an entry is about, as it is called now or was called then. */
function scopeOf(t: Translate, { componentId, cachedComponentName }: Entry, item: OwnedGearItem): string {
  if (!componentId) return t('ownedGear.wearLog.body', 'Body (no specific component)')
  const part = item.components?.find(({ id }) => id === componentId)
  if (part) return part.name
  return [cachedComponentName, t('ownedGear.wearLog.removed', '(removed component)')]
    .filter(Boolean)
    .join(' ')
}

/** Wear and damage: what returns have found, and what the owner notes. */
export function WearLog({ item, set }: GearFormPart) {
  const { t } = useTranslation()
  const log = item.wear_log ?? []
  const change = (edit: (log: Entry[]) => Entry[]) =>
    set(({ wear_log = [] }) => ({ wear_log: edit(wear_log) }))
  const update = (id: string, fields: Partial<Entry>) =>
    change((all) => all.map((entry) => (entry.id === id ? { ...entry, ...fields } : entry)))
  const add = () =>
    change((all) => [
      ...all,
      {
        id: generateId(),
        date: nowIso(),
        severity: 'minor',
        description: '',
        componentId: null,
        source: { kind: 'manual' },
      },
    ])
  return (
    <section className="wear-log">
      <h3>{t('ownedGear.wearLog.title', 'Wear & Damage Log')}</h3>
      <ul>
        {log.map((entry) => (
          <li key={entry.id}>
            <p className="secondary">
              <span className="grow">{scopeOf(t, entry, item)}</span>
              {severityLabel(t, entry.severity)}, {formatDate(entry.date)}
            </p>
            {isManual(entry) ? (
              <div className="entry">
                <TextField
                  aria-label={t('ownedGear.wearLog.description', 'What is worn or damaged')}
                  placeholder={t('ownedGear.wearLog.description', 'What is worn or damaged')}
                  value={entry.description}
                  onChange={(description) => update(entry.id, { description })}
                />
                <Select
                  aria-label={t('ownedGear.wearLog.severityTitle', 'Severity')}
                  value={entry.severity}
                  onChange={(severity) => update(entry.id, { severity })}
                  options={wearSeverities.map((value) => ({ value, label: severityLabel(t, value) }))}
                />
                <DeleteButton
                  label={t('ownedGear.wearLog.remove', 'Remove this entry')}
                  onDelete={() => change((all) => all.filter(({ id }) => id !== entry.id))}
                />
                {(item.components ?? []).length > 0 && (
                  <Select
                    className="scope"
                    aria-label={t('ownedGear.wearLog.component', 'Component')}
                    value={entry.componentId ?? ''}
                    onChange={(id) => update(entry.id, { componentId: id || null })}
                    options={[
                      { value: '', label: t('ownedGear.wearLog.body', 'Body (no specific component)') },
                      ...(item.components ?? []).map(({ id, name }) => ({ value: id, label: name })),
                      // A removed component stays on offer where the entry is about it.
                      ...(entry.componentId && !item.components?.some(({ id }) => id === entry.componentId)
                        ? [{ value: entry.componentId, label: scopeOf(t, entry, item) }]
                        : []),
                    ]}
                  />
                )}
              </div>
            ) : (
              <p>{entry.description}</p>
            )}
          </li>
        ))}
      </ul>
      <Button size="sm" icon={Plus} onClick={add}>
        {t('ownedGear.wearLog.add', 'Note damage')}
      </Button>
    </section>
  )
}
