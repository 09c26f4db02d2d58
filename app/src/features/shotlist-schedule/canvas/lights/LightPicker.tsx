/*
 * Lets the user put together a light from a lamp, a modifier, a gel and an egg crate, and hands
 * the result to the parent. One search text feeds both library lists, whose rows set the lamp and
 * the modifier. The choices stay in local state until the dialog is submitted; only then are they
 * gathered into a label and properties. Adding to the gear list goes straight to the parent and
 * leaves these choices alone.
 */
import { useState } from 'react'
import { frontOf, gels, stopsOf } from '@/data/lighting'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { Button, Dialog, SearchField, Select, ToggleSwitch } from '@/shared/components'
import { numberFormat } from '@/shared/utils/numberFormat'
import { FixtureList } from './FixtureList'
import { type Fixture, fixtureOf, typedLamp, useLightLibraryLists } from './useLightLibraryLists'
import './LightPicker.css'

interface LightPickerProps {
  projectId: string
  /** The lamp that is to be changed. */
  current?: FloorPlanNode
  onPlace: (light: Pick<FloorPlanNode, 'label' | 'properties'>) => void
  onAddToGearList: (fixture: Fixture) => void
  onClose: () => void
}

/**
 * Value of the option without a gel. It must not reach the properties or the count of stops as if
 * it were the name of a gel, so both places test for it.
 */
const noGel = 'none'

/** A lamp, what goes in front of it, and the gel: then it is placed with a press. */
export function LightPicker({ projectId, current, onPlace, onAddToGearList, onClose }: LightPickerProps) {
  const { t, locale } = useTranslation()
  // When a new light is placed there is no current node, and the empty object leaves both fields
  // undefined.
  const { baseLight, modifier: oldModifier } = current?.properties ?? {}
  const before = current && frontOf(current)
  const [query, setQuery] = useState('')
  // The starting values are read on the first render only. Another current lamp needs a newly
  // mounted picker, or the old choices remain.
  const [lamp, setLamp] = useState(() => (baseLight ? fixtureOf('lights', baseLight) : null))
  const [modifier, setModifier] = useState(() => (oldModifier ? fixtureOf('modifiers', oldModifier) : null))
  const [gel, setGel] = useState(before?.gel || noGel)
  const [grid, setGrid] = useState(before?.grid ?? false)
  const lights = useLightLibraryLists(projectId, 'lights', query)
  const modifiers = useLightLibraryLists(projectId, 'modifiers', query)
  // Without a lamp or modifier the label falls back to the translated word for a light; with both
  // it joins them, as in "Lamp + Softbox". Each conditional spread leaves its key out altogether
  // when nothing was chosen, so the parent gets no undefined entries.
  const place = () =>
    onPlace({
      label: [lamp?.name, modifier?.name].filter(Boolean).join(' + ') || t('plan.tools.light', 'Light'),
      properties: {
        ...(lamp && { baseLight: lamp.device }),
        ...(modifier && { modifier: modifier.device }),
        ...(gel !== noGel && { gel }),
        ...(grid && { grid: 'egg crate' }),
        heightCm: 250,
      },
    })
  // Follows the gel and the egg crate with each render. A result of zero hides the summary.
  const stops = stopsOf(gel === noGel ? '' : gel, grid)
  // The primary button has no click handler of its own: it submits, and the dialog's onSubmit
  // calls place. Only the list of lamps gets a typed entry, so a modifier has to come from the
  // library lists.
  return (
    <Dialog
      isOpen
      width={760}
      title={current ? t('plan.light.change', 'Change the light') : t('plan.light.title', 'Place a light')}
      onClose={onClose}
      onSubmit={place}
      summary={
        stops
          ? t('plan.light.stops', 'Takes about {stops} stops', { stops: numberFormat(locale).format(stops) })
          : undefined
      }
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit">
            {current ? t('plan.light.take', 'Take this one') : t('plan.light.place', 'Place on the plan')}
          </Button>
        </>
      }
    >
      <div className="light-picker">
        <SearchField
          label={t('plan.light.search', 'Search lights and modifiers')}
          value={query}
          onChange={setQuery}
        />
        <div className="lists">
          <FixtureList
            title={t('plan.light.lamps', 'Lights')}
            fixtures={lights}
            typed={query.trim() ? typedLamp(query.trim()) : undefined}
            chosen={lamp}
            onChoose={setLamp}
            onAddToGearList={onAddToGearList}
          />
          <FixtureList
            title={t('plan.light.modifiers', 'Modifiers and grip')}
            fixtures={modifiers}
            chosen={modifier}
            onChoose={setModifier}
            onAddToGearList={onAddToGearList}
          />
        </div>
        <div className="looks">
          <Select
            label={t('plan.light.gel', 'Gel')}
            value={gel}
            onChange={setGel}
            options={[
              { value: noGel, label: t('plan.light.noGel', 'None') },
              ...gels.map(({ name }) => ({ value: name, label: name })),
            ]}
          />
          <ToggleSwitch
            label={t('plan.light.grid', 'Egg crate')}
            checked={grid}
            onChange={() => setGrid(!grid)}
          />
        </div>
      </div>
    </Dialog>
  )
}
