/*
 * Turns a scanned code into a tick on the note and a message about it. Codes come from the
 * keyboard wedge scanner or from a caller of handleCode, and are looked up among the offered rows
 * and the owned gear. A scan ends either in a warning, which may carry an extra unit, or in a
 * confirmation that wipes the warning before it.
 */
import { useState } from 'react'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { findScannedUnit, type NoteSheet } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useKeyboardWedgeScanner } from '@/shared/hooks/device/useKeyboardWedgeScanner'
import type { ScannedExtra } from './ExtraUnit'
import type { NoteActions } from './useNoteActions'
import type { LastScan } from './useScanRowSpotlight'

interface NoteScanOptions {
  sheet: NoteSheet
  ownedGear: readonly OwnedGearItem[]
  actions: NoteActions
  /** False while another dialog is open above the note. */
  isActive: boolean
}

/** Ticks what is scanned, and says so. */
export function useNoteScan({ sheet, ownedGear, actions, isActive }: NoteScanOptions) {
  const { t } = useTranslation()
  const [last, setLast] = useState<(LastScan & { text: string }) | null>(null)
  const [fault, setFault] = useState('')
  const [extra, setExtra] = useState<ScannedExtra | null>(null)
  const warn = (text: string, unit: ScannedExtra | null = null) => {
    // Three pulses for a fault against one short pulse for a good scan let the two be told apart
    // without looking.
    navigator.vibrate?.([60, 60, 60])
    setFault(text)
    // Without a unit this also clears the extra one that an earlier scan left behind.
    setExtra(unit)
  }
  const forget = () => {
    setFault('')
    setExtra(null)
  }
  const handleCode = (...codes: string[]) => {
    const found = findScannedUnit(codes, sheet.offered, ownedGear)
    if (!found) {
      const code = codes.at(-1)?.trim() ?? ''
      return warn(t('handover.unknown', 'Nothing here has the code {code}.', { code }))
    }
    const { row, serial, unitId, state } = found
    if (state === 'extra' && unitId) {
      // The row still counts as scanned last. Its text can be empty, as the fault is shown in its
      // place.
      setLast({ rowId: row.key, text: '' })
      const total = row.units.length
      const text = t('handover.extra.text', '{total} of {total} are ticked, {unit} is not on this note.', {
        total,
        unit: unitId,
      })
      return warn(text, { row, unitId })
    }
    const name = [row.item.name, serial].filter(Boolean).join(', ')
    // Only a new unit is written: scanning a ticked one again must not reset the condition noted
    // for it to ok.
    if (state === 'new' && unitId) actions.setPart(row, { unitId, condition: 'ok' })
    navigator.vibrate?.(40)
    forget()
    setLast({
      rowId: row.key,
      text: state === 'new' ? name : t('handover.known', '{name} is ticked already.', { name }),
    })
  }
  useKeyboardWedgeScanner(handleCode, { isActive: isActive && !sheet.isClosed })
  const message = fault ? { text: fault, isFault: true } : last && { text: last.text, isFault: false }
  return { last, message, extra, forget, handleCode }
}
