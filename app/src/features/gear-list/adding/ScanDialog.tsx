/*
 * Finds owned or lent gear by a code from the camera or the text field, and adds it to a category.
 * Both ways lead to handleCode, which reports an error, adds the item, asks about worn gear or
 * hands a set to SetRowsDialog. The chosen set and the worn item are kept as state, and either one
 * replaces the scanning dialog when it is rendered.
 */
import { useRef, useState } from 'react'
import { useSharedGear } from '@/core/rental-houses'
import { useAppState } from '@/core/state'
import { isOutOfService, isWorn } from '@/data/owned-gear'
import type { GearSet } from '@/data/records/gearSets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Button, Dialog, TextField } from '@/shared/components'
import { CodeCamera } from '@/shared/components/CodeCamera'
import { WornGearQuestion } from '@/shared/components/gear-picker'
import { useGearTitle } from '@/shared/hooks/device/useGearTitle'
import { useNewRows } from '@/shared/hooks/projects/useNewRows'
import { showToast } from '@/shared/services/showToast'
import { useGearList } from '../gearListView'
import { SetRowsDialog } from './SetRowsDialog'
import { findScannedGear } from './scannedGear'
import { useScannedSet } from './useScannedSet'

import './ScanDialog.css'

interface ScanDialogProps {
  categoryId: string
  /** The set that was scanned before: its rows are shown at once. */
  scannedSetId: string | null
  onClose: () => void
}

/** Adds owned gear by its label: an item at once, a gear set after a look at its rows. */
export default function ScanDialog({ categoryId, scannedSetId, onClose }: ScanDialogProps) {
  const { t } = useTranslation()
  const { actions } = useGearList()
  const rows = useNewRows()
  const titleOf = useGearTitle()
  const ownedGear = useAppState((state) => state.ownedGear)
  const gearSets = useAppState((state) => state.gearSets)
  const lent = useSharedGear()
  const [code, setCode] = useState('')
  const [error, setError] = useState('')
  const waiting = useScannedSet(scannedSetId)
  const [scanned, setSet] = useState<GearSet | null>(null)
  // A set read here goes before the one scanned earlier. If either exists, the camera isn't shown
  // at all.
  const set = scanned ?? waiting
  const [worn, setWorn] = useState<OwnedGearItem | null>(null)
  // A ref changes at once, while state would wait for the next render. If the camera reports the
  // same label twice in a row, the second call already sees true and the item is added once.
  const isHandled = useRef(false)

  // The message appears only if the action reports success, but the dialog closes either way.
  const add = (item: OwnedGearItem) => {
    const row = rows.fromOwnedGear(item)
    if (actions.add(categoryId, [row]))
      showToast({ type: 'success', message: t('scanner.added', '{name} added', { name: row.name }) })
    onClose()
  }
  const handleCode = (text: string) => {
    if (isHandled.current) return
    const gear = findScannedGear(text, [...ownedGear, ...lent.items], [...gearSets, ...lent.sets])
    // Both kinds give the same message. They return before isHandled is set, so another code can
    // be tried.
    if (gear.kind === 'not_found' || gear.kind === 'not_shared') {
      setError(t('scanner.notFound', 'No matching item or set in this project.'))
      return
    }
    // Applies to single items only; a set goes on, and SetRowsDialog shows the state of each
    // member.
    if (gear.kind === 'item' && isOutOfService(gear.item)) {
      setError(t('scanner.outOfService', '{name} is out of service.', { name: titleOf(gear.item) }))
      return
    }
    // From here on further codes are ignored, because this one has led to a next step.
    isHandled.current = true
    if (gear.kind === 'set') setSet(gear.set)
    else if (isWorn(gear.item)) setWorn(gear.item)
    else add(gear.item)
  }
  if (set) return <SetRowsDialog categoryId={categoryId} sets={[set]} onClose={onClose} />
  // Confirming adds the item in spite of its wear; cancelling closes the whole dialog instead of
  // going back to the camera.
  if (worn) {
    return (
      <WornGearQuestion
        items={[{ name: titleOf(worn), item: worn }]}
        onConfirm={() => add(worn)}
        onCancel={onClose}
      />
    )
  }
  return (
    <Dialog
      isOpen
      onClose={onClose}
      title={t('scanner.scanToAdd', 'Scan QR to add')}
      onSubmit={() => handleCode(code)}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit" disabled={!code.trim()}>
            {t('gearList.addItem', 'Add item')}
          </Button>
        </>
      }
    >
      <CodeCamera className="scan-video" onCode={handleCode} />
      <TextField
        label={t('scanner.serial', 'Serial number')}
        value={code}
        error={error}
        onChange={(text) => {
          setCode(text)
          // The error belongs to the code tried before, so editing the text removes it.
          setError('')
        }}
      />
    </Dialog>
  )
}
