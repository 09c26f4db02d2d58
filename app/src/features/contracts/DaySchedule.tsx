import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import type { ContractDay } from '@/data/records/contracts'
import { useTranslation } from '@/i18n'
import { Button, IconButton, Select, TextField } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { generateId } from '@/shared/utils/generateId'

interface DayScheduleProps {
  days: readonly ContractDay[]
  onChange: (days: ContractDay[]) => void
}

/** Longer lists are folded: the paper beside them names each day. */
const shownAtOnce = 7

/** The days that both sides agree on. */
export function DaySchedule({ days, onChange }: DayScheduleProps) {
  const { t, tPlural } = useTranslation()
  const [isOpen, setIsOpen] = useState(days.length <= shownAtOnce)
  return (
    <>
      <details
        className="whole"
        open={isOpen}
        onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}
      >
        <summary>
          {tPlural('contracts.dayCount', days.length, { one: '{count} day', other: '{count} days' })}
        </summary>
        <ol className="contract-days">
          {days.map((entry, place) => {
            const set = (fields: Partial<ContractDay>) => onChange(days.with(place, { ...entry, ...fields }))
            return (
              <li key={entry.id}>
                <DayField
                  aria-label={t('contracts.date', 'Date')}
                  value={entry.date}
                  onChange={(date) => set({ date })}
                />
                <Select<ContractDay['type']>
                  aria-label={t('contracts.dayType', 'Kind of day')}
                  value={entry.type}
                  onChange={(type) => set({ type })}
                  options={[
                    { value: 'prep', label: t('contracts.prep', 'Prep') },
                    { value: 'shooting', label: t('contracts.shooting', 'Shooting') },
                    { value: 'strike', label: t('contracts.strike', 'Strike') },
                  ]}
                />
                <TextField
                  className="notes"
                  aria-label={t('contracts.dayNotes', 'Note')}
                  placeholder={t('contracts.dayNotes', 'Note')}
                  autoComplete="off"
                  value={entry.notes}
                  onChange={(notes) => set({ notes })}
                />
                <IconButton
                  icon={X}
                  size="sm"
                  label={t('contracts.removeDay', 'Remove day')}
                  onClick={() => onChange(days.filter((other) => other !== entry))}
                />
              </li>
            )
          })}
        </ol>
      </details>
      <Button
        variant="quiet"
        size="sm"
        icon={Plus}
        onClick={() => {
          setIsOpen(true)
          onChange([...days, { id: generateId(), date: '', type: 'shooting', notes: '' }])
        }}
      >
        {t('contracts.addDay', 'Add day')}
      </Button>
    </>
  )
}
