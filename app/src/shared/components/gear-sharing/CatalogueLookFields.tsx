import { RotateCcw, X } from 'lucide-react'
import { changeCatalogueLook, hiddenItemsOf } from '@/core/rental-houses'
import { isOwnedGearDeleted } from '@/data/owned-gear'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import {
  type AddressChoice,
  addressChoiceOf,
  addressChoices,
  type CataloguePayload,
  isSelfHouse,
  type SetsMode,
  setsModeOf,
  setsModes,
} from '@/data/rental-houses'
import { type Translate, useTranslation } from '@/i18n'
import { useListedGear } from '@/shared/hooks/device/useListedGear'
import { Button } from '../Button'
import { Combobox } from '../Combobox'
import { useSectionName } from '../DevicePicker/sectionNames'
import { Select } from '../Select'
import { SortableList } from '../SortableItem'
import { SortableOrderRow } from '../SortableOrderRow'
import { ToggleSwitch } from '../ToggleSwitch'

const addressLabel = (t: Translate, choice: AddressChoice): string => {
  switch (choice) {
    case 'none':
      return t('gearSharing.address.none', 'No address')
    case 'city':
      return t('gearSharing.address.city', 'City alone')
    case 'full':
      return t('gearSharing.address.full', 'Whole address')
  }
}

const setsLabel = (t: Translate, mode: SetsMode): string => {
  switch (mode) {
    case 'off':
      return t('gearSharing.sets.off', 'No sets')
    case 'with_items':
      return t('gearSharing.sets.with', 'Sets and all items')
    case 'instead_of_items':
      return t('gearSharing.sets.instead', 'Sets instead of their items')
  }
}

interface CatalogueLookFieldsProps {
  house: UserRentalHouse
  payload: CataloguePayload
  hasSets: boolean
}

/** What the page shows, and in which order. */
export function CatalogueLookFields({ house, payload, hasSets }: CatalogueLookFieldsProps) {
  const { t } = useTranslation()
  const sectionName = useSectionName()
  const register = useListedGear()
  const nameOf = (id: string) => register.find((item) => item.id === id)?.__title
  const change = (look: Parameters<typeof changeCatalogueLook>[1]) => changeCatalogueLook(house, look)
  const hidden = hiddenItemsOf(house)
  const isLinked = house.ownedGearLink?.linked === true
  const named = payload.categoryOrder.filter(Boolean)
  // What stands only within a set, or as a part of something else, can be hidden, too.
  const shown = register.filter(
    (item) => item.__title && !isOwnedGearDeleted(item) && !hidden.includes(item.id),
  )
  return (
    <>
      <section className="fields">
        {!isSelfHouse(house) && (
          <ToggleSwitch
            className="wide"
            label={t('gearSharing.linked', 'Show my own gear')}
            checked={isLinked}
            onChange={() => changeCatalogueLook(house, { isLinked: !isLinked })}
          />
        )}
        {isLinked && (
          <ToggleSwitch
            className="wide"
            label={
              <>
                {t('gearSharing.freeDays', 'Say on which days gear is free')}
                <small className="muted block">
                  {t(
                    'gearSharing.freeDaysText',
                    'Whoever has the link reads how many. Projects and renters stay with you.',
                  )}
                </small>
              </>
            }
            checked={house.catalogFreeDays === true}
            onChange={() => change({ catalogFreeDays: !house.catalogFreeDays })}
          />
        )}
        <Select
          label={t('gearSharing.address.title', 'Address')}
          value={addressChoiceOf(house)}
          options={addressChoices.map((value) => ({ value, label: addressLabel(t, value) }))}
          onChange={(catalogAddress) => change({ catalogAddress })}
        />
        {hasSets && (
          <Select
            label={t('gearSharing.sets.title', 'Sets')}
            value={setsModeOf(house)}
            options={setsModes.map((value) => ({ value, label: setsLabel(t, value) }))}
            onChange={(catalogSetsMode) => change({ catalogSetsMode })}
          />
        )}
        {isLinked && (shown.length > 0 || hidden.length > 0) && (
          <Combobox
            className="wide"
            label={t('gearSharing.hide', 'Hide an item')}
            placeholder={t('gearSharing.hideHint', 'Search your gear')}
            value={null}
            options={shown.map(({ id, __title }) => ({ value: id, label: __title }))}
            onChange={(id) => id && change({ hiddenItemIds: [...hidden, id] })}
          />
        )}
        {isLinked && hidden.length > 0 && (
          <ul className="hidden-items wide" aria-label={t('gearSharing.hidden', 'Hidden')}>
            <li className="secondary" aria-hidden="true">
              {t('gearSharing.hidden', 'Hidden')}
            </li>
            {hidden.map((id) => (
              <li key={id}>
                <Button
                  size="sm"
                  icon={X}
                  aria-label={t('gearSharing.show', 'Show {name} again', { name: nameOf(id) ?? '' })}
                  onClick={() => change({ hiddenItemIds: hidden.filter((other) => other !== id) })}
                >
                  {nameOf(id) || t('ownedGear.unnamed', 'Without a name')}
                </Button>
              </li>
            ))}
          </ul>
        )}
      </section>
      {named.length > 1 && (
        <section>
          <h3>{t('gearSharing.order', 'Order of the categories')}</h3>
          <SortableList
            items={named.map((id) => ({ id }))}
            onReorder={(order) => change({ catalogCategoryOrder: order.map(({ id }) => id) })}
          >
            <div className="ui-card order">
              {named.map((slug, place) => (
                <SortableOrderRow key={slug} id={slug} label={sectionName(slug)} position={place + 1} />
              ))}
            </div>
          </SortableList>
          <Button
            size="sm"
            icon={RotateCcw}
            disabled={!house.catalogCategoryOrder?.length}
            onClick={() => change({ catalogCategoryOrder: null })}
          >
            {t('gearSharing.reset', 'Reset')}
          </Button>
        </section>
      )}
    </>
  )
}
