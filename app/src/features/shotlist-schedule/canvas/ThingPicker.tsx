import { useState } from 'react'
import type { SymbolShape } from '@/data/lighting/symbols'
import type { Thing } from '@/data/preproduction/floorplan'
import { useTranslation } from '@/i18n'
import { Dialog, SearchField } from '@/shared/components'
import { FixtureSymbol } from '@/shared/components/fixtures/FixtureSymbol'
import { rankMatches } from '@/shared/utils/searchUtils'
import './ThingPicker.css'

export interface PickedThing {
  id: string
  label: string
  shapes: readonly SymbolShape[]
  width: number
  height: number
}

const ppm = 50

export const pictureOf = ({ id, label, width, depth, draw }: Thing): PickedThing => ({
  id,
  label,
  width: width * ppm,
  height: depth * ppm,
  shapes: draw(width * ppm, depth * ppm),
})

interface ThingPickerProps {
  title: string
  things: readonly PickedThing[]
  onPick: (id: string) => void
  onClose: () => void
}

/** Things by their pictures. */
export function ThingPicker({ title, things, onPick, onClose }: ThingPickerProps) {
  const { t } = useTranslation()
  const [query, setQuery] = useState('')
  const shown = query.trim() ? rankMatches(things, query, ({ label }) => [label]) : things
  return (
    <Dialog isOpen width={560} title={title} onClose={onClose}>
      {things.length > 8 && (
        <SearchField label={t('plan.searchThings', 'Search')} value={query} onChange={setQuery} />
      )}
      <ul className="plan-things">
        {shown.map(({ id, label, shapes, width, height }) => {
          const edge = Math.max(width, height, 40) + 12
          return (
            <li key={id}>
              <button type="button" onClick={() => onPick(id)}>
                <svg viewBox={`${-edge / 2} ${-edge / 2} ${edge} ${edge}`} aria-hidden="true">
                  <FixtureSymbol shapes={shapes} />
                </svg>
                {label}
              </button>
            </li>
          )
        })}
      </ul>
    </Dialog>
  )
}
