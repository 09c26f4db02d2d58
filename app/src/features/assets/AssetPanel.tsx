/*
 * Shows one asset of the register and turns its actions into writes to the records. Gear that can
 * still be found is written through noteOnGear and updateOwnedGear; an asset entered by hand, or
 * one whose gear is gone, goes through saveAsset and deleteAsset. `asked` holds which of the two
 * dialogs is open. DisposalDialog hands its result to `dispose`, the menu calls the same function
 * with null to take a disposal back, and every write is passed to offerUndo.
 */
import { LogOut, Pencil, Trash2, Undo2 } from 'lucide-react'
import { useState } from 'react'
import { deleteAsset, noteOnGear, saveAsset } from '@/core/assets'
import { deleteOwnedGear, updateOwnedGear } from '@/core/owned-gear'
import { inOneStep, offerUndo } from '@/core/records'
import type { AssetBooks, AssetInBooks, AssetRegisterRow } from '@/data/billing'
import { isOwnedGearDeleted, isOwnedGearThere } from '@/data/owned-gear'
import type { AssetDisposal, FixedAsset } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog, Notice } from '@/shared/components'
import { DetailMenu } from '@/shared/components/ListPage'
import { AssetDetail } from './AssetDetail'
import { DisposalDialog } from './DisposalDialog'

interface AssetPanelProps {
  row: AssetRegisterRow
  asset: AssetInBooks
  year: number
  books: AssetBooks
  /**
   * `asset` is empty for gear that has no record of its own yet, and `gear` is left out for assets
   * entered by hand.
   */
  onEdit: (edited: { asset: Partial<FixedAsset>; gear?: OwnedGearItem }) => void
  onClose: () => void
}

/** The open asset with all that can be done with it. */
export function AssetPanel({ row, asset, year, books, onEdit, onClose }: AssetPanelProps) {
  const { t } = useTranslation()
  const [asked, setAsked] = useState<'disposal' | 'deletion' | null>(null)
  const { id, source, name } = row
  // Undefined for an asset entered by hand and also for a gear asset whose item is no longer in
  // `books.ownedGear`. The latter gets no Edit button, and its menu offers Delete instead of
  // leaving it out.
  const gear = source === 'gear' ? books.ownedGear.find((item) => item.id === id) : undefined
  // A gear asset is found by its link, since its row carries the id of the gear and not that of
  // the record. Gear nobody has noted anything about has no record, so this may be undefined.
  const record = books.fixedAssets.find((entry) =>
    source === 'gear' ? entry.linkedGearItemId === id : entry.id === id,
  )
  // Deleted gear can still be among `books.ownedGear` with its mark of deletion. That differs from
  // gear that is absent, where `gear` is undefined and this is false.
  const isDeleted = gear !== undefined && isOwnedGearDeleted(gear)
  // The question stands until a disposal is recorded or the item is left out of the books. As the
  // condition includes `gear !== undefined`, TypeScript also knows inside the notice that `gear`
  // is there.
  const isOpen = isDeleted && !asset.item.disposal
  // Gear that was erased for good is known by what the books have noted.
  const ownId = record?.id ?? id
  const close = () => setAsked(null)
  // Null removes the disposal, and `leavesGear` then keeps its default, so taking a disposal back
  // never deletes gear. Both writes run inside one step, so the undo that is offered covers the
  // note and the deletion together.
  const dispose = (disposal: AssetDisposal | null, leavesGear = false) =>
    offerUndo(
      disposal
        ? t('assets.disposal.done', 'Disposal of {name} recorded', { name })
        : t('assets.disposal.undone', '{name} is back in the books', { name }),
      inOneStep(() => {
        if (gear) noteOnGear(gear, { disposal })
        else saveAsset(ownId, { disposal })
        // Runs only if the dialog reported that the item leaves the gear list too. A sale dated in
        // the future arrives here with false, and the gear stays.
        if (gear && leavesGear) deleteOwnedGear([gear.id])
      }),
    )
  // Takes gear out of the books by setting its depreciation method to none; the gear itself is not
  // deleted. The panel closes first, because its row is about to go.
  const leaveOut = (item: OwnedGearItem) => {
    onClose()
    offerUndo(
      t('assets.leftOut', '{name} is no longer in the books', { name }),
      inOneStep(() => {
        updateOwnedGear([item.id], { depreciation_method: 'none' })
        // `item` still has the method from the last render, so the new one is spread over it
        // before the note is written. Without a record there is nothing to bring in line, and none
        // is created.
        if (record) noteOnGear({ ...item, depreciation_method: 'none' }, {})
      }),
    )
  }
  return (
    <>
      <AssetDetail
        {...{ row, asset, year, onClose }}
        notes={record?.notes}
        question={
          isOpen && (
            <Notice
              tone="warning"
              title={t('assets.open.title', 'What became of it?')}
              actions={
                <Button size="sm" onClick={() => leaveOut(gear)}>
                  {t('assets.open.never', 'It never belonged to the business')}
                </Button>
              }
            >
              {t('assets.open.text', 'It was deleted from your gear while it still had a value.')}
            </Notice>
          )
        }
        actions={
          <>
            <Button icon={LogOut} className="grow" onClick={() => setAsked('disposal')}>
              {asset.item.disposal
                ? t('assets.disposal.edit', 'Edit disposal')
                : t('assets.disposal.record', 'Record disposal')}
            </Button>
            {(gear || source === 'manual') && (
              <Button icon={Pencil} onClick={() => onEdit({ asset: record ?? {}, ...(gear && { gear }) })}>
                {t('assets.edit', 'Edit')}
              </Button>
            )}
            <DetailMenu
              items={[
                record?.disposal && {
                  label: t('assets.disposal.remove', 'Remove disposal'),
                  icon: Undo2,
                  onSelect: () => dispose(null),
                },
                gear
                  ? {
                      label: t('assets.leaveOut', 'Leave out of the books'),
                      icon: Trash2,
                      danger: true,
                      onSelect: () => leaveOut(gear),
                    }
                  : {
                      label: t('assets.delete', 'Delete'),
                      icon: Trash2,
                      danger: true,
                      onSelect: () => setAsked('deletion'),
                    },
              ]}
            />
          </>
        }
      />
      {asked === 'disposal' && (
        <DisposalDialog
          asset={asset}
          day={isDeleted ? (gear.deleted_at ?? gear.deletedAt ?? '').slice(0, 10) : undefined}
          isListed={gear !== undefined && isOwnedGearThere(gear)}
          onSave={dispose}
          onClose={close}
        />
      )}
      <ConfirmDialog
        isOpen={asked === 'deletion'}
        isDestructive
        title={t('assets.deleteTitle', 'Delete {name}?', { name })}
        message={t(
          'assets.deleteText',
          'It leaves the register of all years. What was posted stays until you post these years again. If it was sold or scrapped, record its disposal instead.',
        )}
        confirmText={t('assets.delete', 'Delete')}
        onCancel={close}
        onConfirm={() => {
          // `ownId` matters here: for erased gear the row's id is that of the gear, while the
          // thing to delete is the record. deleteAsset runs first, as an argument, and offerUndo
          // gets what it returns.
          close()
          onClose()
          offerUndo(t('assets.deleted', '{name} deleted', { name }), deleteAsset(ownId))
        }}
      />
    </>
  )
}
