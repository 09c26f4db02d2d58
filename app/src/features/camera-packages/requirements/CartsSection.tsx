/*
 * Edits the list of carts in a project: a device from the catalogue or an own cart, a name, the
 * person it is assigned to and its contents. The list component handles the entries and hands each
 * row a change function that takes the edited fields. Text fields report while typing, whereas the
 * contents are reported when their field is left. The section's summary shows a cart's name, or
 * its device name while the name is empty.
 */
import { memo } from 'react'
import { catalogDeviceIdAt } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { DeviceSelectField, useDeviceOptions } from '@/shared/components/DeviceSelectField'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { ProjectCart } from '@/types'
import { CartContentsEditor } from './CartContentsEditor'
import { EntryList } from './controls/EntryList'
import { FormSection } from './controls/FormSection'

interface CartsSectionProps {
  /**
   * The cart's id is the React key of its contents editor, so an unfinished draft isn't carried
   * over to a cart with another id.
   */
  carts: readonly ProjectCart[] | undefined
  /**
   * Takes the whole list of carts, not a single edited one.
   */
  onChange: (carts: ProjectCart[]) => void
}

/** Who has which cart, and what is on it. A cart that is chosen from the catalogue is on the gear list too. */
export const CartsSection = memo(function CartsSection({ carts, onChange }: CartsSectionProps) {
  const { t } = useTranslation()
  // Needed to find the id of a picked device. Name, id and the reset of _isOffList go out in one
  // change, so they can't drift apart; a name without an id in the catalogue, such as none for an
  // own cart, stores an empty id.
  const { deviceCatalog } = useDeviceContext()
  // The catalogue's carts as choices for the device field.
  const devices = useDeviceOptions('carts')
  return (
    <FormSection
      name="carts"
      title={t('project.requirements.carts.title', 'Carts')}
      summary={carts?.map(({ name, deviceName }) => name || deviceName)}
    >
      <EntryList
        label={t('project.requirements.carts.cartsList', 'Configured carts')}
        empty={t(
          'project.requirements.carts.noCarts',
          'No carts configured yet. Add a cart to populate the gear list.',
        )}
        addLabel={t('project.requirements.carts.addCart', 'Add cart')}
        entries={carts}
        onChange={onChange}
        newEntry={() => ({ name: '', assignedTo: '', contents: [] })}
        deleteLabel={({ name, deviceName }) =>
          t('project.requirements.carts.delete', 'Delete cart {name}', { name: name || (deviceName ?? '') })
        }
      >
        {(cart, change) => (
          <>
            <DeviceSelectField
              label={t('project.requirements.carts.device', 'Cart')}
              noneLabel={t('project.requirements.carts.ownCart', 'Own cart')}
              options={devices}
              value={cart.deviceName ?? ''}
              onChange={(deviceName) =>
                change({
                  deviceName,
                  deviceId: catalogDeviceIdAt(deviceCatalog, ['carts'], deviceName) ?? '',
                  _isOffList: false,
                })
              }
            />
            <TextField
              label={t('project.requirements.carts.name', 'Name')}
              value={cart.name ?? ''}
              onChange={(name) => change({ name })}
            />
            <TextField
              label={t('project.requirements.carts.assignedTo', 'Assigned to')}
              value={cart.assignedTo ?? ''}
              onChange={(assignedTo) => change({ assignedTo })}
            />
            <CartContentsEditor
              key={cart.id}
              label={t('project.requirements.carts.contents', 'On it, one thing per line')}
              contents={cart.contents}
              onCommit={(contents) => change({ contents })}
            />
          </>
        )}
      </EntryList>
    </FormSection>
  )
})
