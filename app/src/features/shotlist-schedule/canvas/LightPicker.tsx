import { useState } from 'react'
import { gels, stopsOf } from '@/data/lighting'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { Button, Dialog, SearchField, Select, ToggleSwitch } from '@/shared/components'
import { FixtureList } from './FixtureList'
import { type Fixture, useFixtures } from './useFixtures'

interface LightPickerProps {
  projectId: string
  onPlace: (light: Pick<FloorPlanNode, 'label' | 'properties'>) => void
  onAddToGearList: (fixture: Fixture) => void
  onClose: () => void
}

const noGel = 'none'

/** A lamp, what goes in front of it, and the gel: then it is placed with a press. */
export function LightPicker({ projectId, onPlace, onAddToGearList, onClose }: LightPickerProps) {
  const { t } = useTranslation()
  const [query, setQuery] = useState('')
  const [lamp, setLamp] = useState<Fixture | null>(null)
  const [modifier, setModifier] = useState<Fixture | null>(null)
  const [gel, setGel] = useState(noGel)
  const [grid, setGrid] = useState(false)
  const lights = useFixtures(projectId, 'lights', query)
  const modifiers = useFixtures(projectId, 'modifiers', query)
  const place = () => {
    const chosenGel = gel === noGel ? '' : gel
    onPlace({
      label: [lamp?.name, modifier?.name].filter(Boolean).join(' + ') || t('plan.tools.light', 'Light'),
      properties: {
        ...(lamp && { baseLight: { ...lamp.device, id: lamp.id, name: lamp.name } as never }),
        ...(modifier && { modifier: { ...modifier.device, id: modifier.id, name: modifier.name } as never }),
        ...(chosenGel && { gel: chosenGel }),
        ...(grid && { grid: 'egg crate' }),
        heightCm: 250,
      },
    })
  }
  const stops = stopsOf(gel === noGel ? '' : gel, grid)
  return (
    <Dialog
      isOpen
      width={760}
      title={t('plan.light.title', 'Place a light')}
      onClose={onClose}
      onSubmit={place}
      summary={
        stops
          ? t('plan.light.stops', 'Takes about {stops} stops', { stops: stops.toLocaleString() })
          : undefined
      }
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit">
            {t('plan.light.place', 'Place on the plan')}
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
