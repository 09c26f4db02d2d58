/*
 * Edits the properties of a light on the plan, which may be a lamp, a lamp with something in
 * front, or a modifier alone. The fixture is classified first, and its category decides the usual
 * beam angle and the sizes on offer. Fields that only make sense for a lamp are hidden for a lone
 * modifier. Changing the device itself is handed to `editor.placing`.
 */
import {
  classifyLightFixture,
  type FixtureSize,
  fixtureCategories,
  frontOf,
  gels,
  modifierCategories,
  sizesOf,
} from '@/data/lighting'
import { beamAngleOf } from '@/data/lighting/symbols'
import { defaultThrow } from '@/data/preproduction/floorplan'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { Button, Select, TextField, ToggleSwitch } from '@/shared/components'
import { symbolName } from '../lights/symbolName'
import type { PlanEditorState } from '../usePlanEditor'
import { NumberValue } from './NumberValue'
import { useNodeEdit } from './useNodeEdit'

/**
 * Stands for an unset property in the selects. On saving, it becomes an empty text for the gel and
 * undefined for the symbol.
 */
const none = 'none'
/**
 * Lamps and modifiers in one list, so a node can be given the symbol of either kind, whatever its
 * device is.
 */
const symbols = [...fixtureCategories, ...modifierCategories]

/** What a lamp is, what is in front of it, and how the desk reaches it. */
export function LightFields({ editor, node }: { editor: PlanEditorState; node: FloorPlanNode }) {
  const { t } = useTranslation()
  const { properties } = node
  // Each field saves its own property through this. A throw is typed in metres but stored in units
  // of the plan: at 50 per metre, 3 m becomes 150, and is divided again to be shown. Without a
  // saved throw or beam angle, the field shows the default.
  const { set } = useNodeEdit(node)
  // The size comes from the classification rather than straight from `iconSize`, so the select has
  // a value before anybody has chosen one.
  const { category, size } = classifyLightFixture(properties)
  // The switch shows what `frontOf` finds, but writes the `grid` property as text: "egg crate" for
  // on, empty for off.
  const { grid } = frontOf(node)
  // Typed by `FixtureSize`, so a new size without a name here does not compile. The three largest
  // are measures in feet and read the same in every language.
  const sizeNames: Record<FixtureSize, string> = {
    small: t('plan.sizes.small', 'Small'),
    medium: t('plan.sizes.medium', 'Medium'),
    large: t('plan.sizes.large', 'Large'),
    xlarge: '6×6 ft',
    xxlarge: '8×8 ft',
    huge: '12×12 ft',
  }
  // False only for a modifier without a base light, which hides channel, universe, address, color
  // temperature, beam and throw. A node with neither still counts as a lamp.
  const isLamp = !properties.modifier || !!properties.baseLight
  return (
    <>
      <Button className="whole" size="sm" onClick={() => editor.placing.changeLight(node.id)}>
        {t('plan.light.change', 'Change the light')}
      </Button>
      {(['channel', 'universe', 'address'] as const).map(
        (name) =>
          isLamp && (
            <TextField
              key={name}
              label={
                {
                  channel: t('plan.light.channel', 'Channel'),
                  universe: t('plan.light.universe', 'Universe'),
                  address: t('plan.light.address', 'Address'),
                }[name]
              }
              value={String(properties[name] ?? '')}
              onChange={(value) => set({ [name]: value })}
              inputMode="numeric"
            />
          ),
      )}
      {isLamp && (
        <NumberValue
          label={t('plan.light.kelvin', 'Color temperature')}
          unit="K"
          value={Number(properties.kelvin) || undefined}
          onChange={(kelvin) => set({ kelvin })}
        />
      )}
      <Select
        label={t('plan.light.gel', 'Gel')}
        value={properties.gel || none}
        onChange={(gel) => set({ gel: gel === none ? '' : gel })}
        options={[
          { value: none, label: t('plan.light.noGel', 'None') },
          ...gels.map(({ name }) => ({ value: name, label: name })),
        ]}
      />
      {isLamp && (
        <>
          <NumberValue
            label={t('plan.light.beam', 'Beam')}
            unit="°"
            value={properties.beamAngle ?? beamAngleOf(category)}
            onChange={(beamAngle) => set({ beamAngle })}
          />
          <NumberValue
            label={t('plan.light.throw', 'Throw')}
            unit="m"
            value={Number(properties.throw ?? defaultThrow) / editor.ppm}
            onChange={(metres) => set({ throw: metres === undefined ? undefined : metres * editor.ppm })}
          />
        </>
      )}
      <Select
        label={t('plan.light.symbol', 'Symbol')}
        value={properties.floorplanIcon ?? none}
        onChange={(icon) => set({ floorplanIcon: icon === none ? undefined : icon })}
        options={[
          { value: none, label: t('plan.light.ownSymbol', 'As its device') },
          ...symbols.map((symbol) => ({ value: symbol as string, label: symbolName(symbol, t) })),
        ]}
      />
      <Select
        label={t('plan.light.size', 'Size')}
        value={size}
        onChange={(iconSize) => set({ iconSize })}
        options={sizesOf(category).map((value) => ({ value, label: sizeNames[value] }))}
      />
      <ToggleSwitch
        className="whole"
        label={t('plan.light.grid', 'Egg crate')}
        checked={grid}
        onChange={() => set({ grid: grid ? '' : 'egg crate' })}
      />
    </>
  )
}
