/*
 * Shows the settings for automatic gear in three sections: the rules for all projects, the default
 * devices that rules fall back on, and the order of the categories. The default export creates the
 * rule manager and reads the hardware preference, then passes both down as props. The category
 * section is a component of its own that reads the order from a store and loads it after mounting.
 * Edits are written as they are made, through `setPreferences` and `writeCategoryOrder`; there is
 * no save step.
 */
import { RotateCcw } from 'lucide-react'
import { useEffect } from 'react'
import { useStore } from 'zustand'
import { setPreferences, usePreference } from '@/core/state'
import { categoryOrder, writeCategoryOrder } from '@/data/auto-gear/services/autoGearCategoryOrder'
import { categoryDisplayName, defaultCategoryOrder } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { HardwareDefaultsFields } from '@/shared/components/HardwareDefaultsFields'
import { SortableList } from '@/shared/components/SortableItem'
import { SortableOrderRow } from '@/shared/components/SortableOrderRow'
import type { HardwareDefaults } from '@/types'
import { PresetMenu } from './presets/PresetMenu'
import { RuleBoard } from './rules/RuleBoard'
import { useRuleManager } from './rules/useRuleManager'
import { hardwarePreference } from './useAutoGearGeneration'
import './SettingsAutoGear.css'

/**
 * Kept outside the component so that the fallback is the same object at every render. An inline
 * `{}` would be a new one each time.
 */
const noDefaults: Partial<HardwareDefaults> = {}

/** The user's rules for all projects, the devices that they add, and the order of the categories. */
export default function SettingsAutoGear() {
  const { t } = useTranslation()
  // The board and the preset menu get this same manager, so both work on one set of rules. A
  // second call of the hook for the menu could give it a state of its own.
  const manager = useRuleManager()
  const hardware = usePreference(hardwarePreference, noDefaults)
  // A change of the device fields is spread over the present value before it is stored, so fields
  // that the change leaves out keep what they had.
  return (
    <div className="auto-gear-settings">
      <section>
        <h2>{t('autoGear.settings.rules', 'Rules for all projects')}</h2>
        <p className="secondary">
          {t(
            'autoGear.settings.rulesText',
            'They add the chargers, cables and readers that your camera packages need. A project can have rules of its own.',
          )}
        </p>
        <RuleBoard manager={manager} actions={<PresetMenu manager={manager} />} />
      </section>
      <section>
        <h2>{t('autoGear.settings.devices', 'Devices that rules add')}</h2>
        <p className="secondary">
          {t('autoGear.settings.devicesText', 'For monitors and batteries that nobody chose in a project.')}
        </p>
        <HardwareDefaultsFields
          value={hardware}
          onChange={(fields) => setPreferences({ [hardwarePreference]: { ...hardware, ...fields } })}
        />
      </section>
      <CategoryOrder />
    </div>
  )
}

function CategoryOrder() {
  const { t } = useTranslation()
  const order = useStore(categoryOrder.store, ({ value }) => value)
  // `void` drops the result of the call, because an effect may return nothing but a cleanup
  // function.
  useEffect(() => void categoryOrder.ensureLoaded(), [])
  // Compares place by place: with a default of A, B, C the order B, A, C fails at the first place
  // and the reset button appears. An empty order passes, so no button shows for it.
  const isStandard = order.every((name, place) => name === defaultCategoryOrder[place])
  // The list sorts objects with an `id`, so the name serves as one and is unwrapped again in
  // `onReorder`. Names have to be unique for this, as they are also the React keys.
  const items = order.map((name) => ({ id: name }))
  return (
    <section>
      <h2>{t('autoGear.settings.order', 'Order of the categories')}</h2>
      <p className="secondary">
        {t('autoGear.settings.orderText', 'New categories take their place in a gear list by it.')}
      </p>
      <SortableList items={items} onReorder={(next) => writeCategoryOrder(next.map(({ id }) => id))}>
        <div className="ui-card order">
          {order.map((name, place) => (
            <SortableOrderRow
              key={name}
              id={name}
              label={categoryDisplayName(t, name)}
              position={place + 1}
            />
          ))}
        </div>
      </SortableList>
      {!isStandard && (
        <Button icon={RotateCcw} onClick={() => writeCategoryOrder(defaultCategoryOrder)}>
          {t('autoGear.settings.orderReset', 'Restore the original order')}
        </Button>
      )}
    </section>
  )
}
