/*
 * Draws the detail panel of one set: its name, prices, members and label, with edit and delete at
 * the foot. It changes nothing itself, as the set and the register come in as props and each
 * action goes out through a callback. The price is worked out from the whole register, while the
 * members are looked up in it one by one.
 */
import { Pencil, Trash2, X } from 'lucide-react'
import { Link } from 'react-router'
import { calculateGearSetPricing, isOutOfService, isOwnedGearDeleted } from '@/data/owned-gear'
import type { GearSet } from '@/data/records/gearSets'
import { useTranslation } from '@/i18n'
import { Button, IconButton, Slate, SlateCell } from '@/shared/components'
import { stateLabel } from '@/shared/components/gearStateWords'
import { DetailHead } from '@/shared/components/ListPage'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { getCurrencySign } from '@/shared/utils/currency'
import { formatAmount } from '@/shared/utils/readAmount'
import { SetLabel } from '../labels/SetLabel'
import '../list/ItemsPage.css'

interface SetDetailProps {
  set: GearSet
  /**
   * The register by item id. It may hold deleted items too, which the list of members marks as
   * gone.
   */
  gear: ReadonlyMap<string, ListedGear>
  onEdit: () => void
  onDelete: () => void
  onClose: () => void
}

/** What a set holds, and what it costs. */
export function SetDetail({ set, gear, onEdit, onDelete, onClose }: SetDetailProps) {
  const { t, locale } = useTranslation()
  // Worked out anew on each render, so a changed rate in the register shows here at once. There
  // may be no price, which is why it is tested before use.
  const price = calculateGearSetPricing(set, [...gear.values()])
  // One cell of the price slate, or nothing when the amount is null, undefined or 0. A set with a
  // price for the day alone thus shows a single cell.
  const amount = (caption: string, value: number | null | undefined) =>
    value ? (
      <SlateCell caption={caption} unit={getCurrencySign(locale)}>
        {formatAmount(value, locale)}
      </SlateCell>
    ) : null
  // The slate hangs on the day price: when that is 0, the week and month stay hidden as well.
  return (
    <>
      <DetailHead onClose={onClose}>
        <div className="grow gear-title">
          <h2>{set.name}</h2>
          <p className="secondary">{set.description}</p>
        </div>
        <IconButton icon={X} label={t('ui.close', 'Close')} onClick={onClose} />
      </DetailHead>
      <div className="ui-detail-body gear-detail">
        {price && price.day > 0 && (
          <Slate>
            {amount(t('ownedGear.day', 'Day'), price.day)}
            {amount(t('ownedGear.week', 'Week'), price.week)}
            {amount(t('ownedGear.month', 'Month'), price.month)}
          </Slate>
        )}
        <section>
          <h3>{t('ownedGear.sets.items', 'Items')}</h3>
          <ul className="ui-facts">
            {(set.items ?? []).map(({ id, owned_gear_id, quantity }) => {
              // An item can be gone in two ways. If the id isn't in the map, the words for that
              // replace the title and there is no link. If it is there but deleted or out of
              // service, the link stays and a note follows it. Deletion comes first: an item both
              // lost and deleted reads as no longer in the register.
              const item = gear.get(owned_gear_id)
              const gone = t('ownedGear.sets.gone', 'No longer in the register')
              return (
                <li key={id}>
                  <span>
                    <span className="units">
                      <b>{quantity || 1}</b>×
                    </span>{' '}
                    {item ? (
                      <Link to={`/owned-gear?item=${encodeURIComponent(owned_gear_id)}`}>{item.__title}</Link>
                    ) : (
                      gone
                    )}
                  </span>
                  {item && (isOwnedGearDeleted(item) || isOutOfService(item)) && (
                    <span className="secondary">{isOwnedGearDeleted(item) ? gone : stateLabel(t, item)}</span>
                  )}
                </li>
              )
            })}
          </ul>
        </section>
        <SetLabel set={set} />
      </div>
      <div className="ui-detail-foot">
        <Button icon={Pencil} className="grow" onClick={onEdit}>
          {t('ownedGear.edit', 'Edit')}
        </Button>
        <Button icon={Trash2} onClick={onDelete}>
          {t('ownedGear.delete', 'Delete')}
        </Button>
      </div>
    </>
  )
}
