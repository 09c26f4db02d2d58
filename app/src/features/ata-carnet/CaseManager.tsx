import { useMemo, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Checkbox, FormDialog, SearchField } from '@/shared/components'
import type { CarnetPacking } from './useCarnetPacking'
import './CaseManager.css'

interface CaseManagerProps {
  packing: CarnetPacking
  caseId: string
  onClose: () => void
}

/** Chooses what lies in a case. Things in other cases are named with theirs, and move. */
export function CaseManager({ packing: { rows, cases, pack }, caseId, onClose }: CaseManagerProps) {
  const { t } = useTranslation()
  const open = cases.find(({ id }) => id === caseId)
  const before = useMemo(() => new Set(open?.contents.map(({ id }) => id)), [open])
  const [chosen, setChosen] = useState<ReadonlySet<string>>(before)
  const [query, setQuery] = useState('')
  const elsewhere = new Map(
    cases.flatMap(({ id, row, contents }) =>
      id === caseId ? [] : contents.map((packed) => [packed.id, row.name] as const),
    ),
  )
  const caseIds = new Set(cases.map(({ id }) => id))
  const words = query.trim().toLowerCase()
  const shown = rows.filter(
    ({ id, name = '', position }) =>
      !caseIds.has(id) && (position !== null || before.has(id)) && name.toLowerCase().includes(words),
  )
  const save = () => {
    const added = [...chosen].filter((id) => !before.has(id))
    const removed = [...before].filter((id) => !chosen.has(id))
    if (removed.length) pack(null, removed)
    if (added.length) pack(caseId, added)
    return true
  }
  return (
    <FormDialog
      form={{
        isChanged: chosen.size !== before.size || [...chosen].some((id) => !before.has(id)),
        submit: save,
      }}
      action={t('carnet.cases.save', 'Pack')}
      title={t('carnet.cases.pack', 'Pack {name}', { name: open?.row.name ?? '' })}
      onClose={onClose}
      summary={t('carnet.cases.chosen', '{count} packed', { count: chosen.size })}
    >
      <SearchField label={t('carnet.cases.search', 'Search gear')} value={query} onChange={setQuery} />
      <ul className="carnet-choice">
        {shown.map(({ id, name }) => (
          <li key={id}>
            <Checkbox
              checked={chosen.has(id)}
              onChange={(checked) => {
                const next = new Set(chosen)
                if (checked) next.add(id)
                else next.delete(id)
                setChosen(next)
              }}
            >
              <span className="grow">{name}</span>
              <small className="muted">{elsewhere.get(id)}</small>
            </Checkbox>
          </li>
        ))}
      </ul>
    </FormDialog>
  )
}
