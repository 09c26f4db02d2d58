import { useState } from 'react'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { findScannedUnit, type NoteSheet } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useKeyboardWedgeScanner } from '@/shared/hooks/device/useKeyboardWedgeScanner'
import type { NoteActions } from './useNoteActions'
import type { LastScan } from './useScanRowSpotlight'

interface NoteScanOptions {
  sheet: NoteSheet
  ownedGear: readonly OwnedGearItem[]
  actions: NoteActions
  /** Not while another dialog is open above the note. */
  isActive: boolean
}

/** Ticks what is scanned, and says so. */
export function useNoteScan({ sheet, ownedGear, actions, isActive }: NoteScanOptions) {
  const { t } = useTranslation()
  const [last, setLast] = useState<(LastScan & { text: string }) | null>(null)
  const [unknown, setUnknown] = useState('')
  const handleCode = (...codes: string[]) => {
    const found = findScannedUnit(codes, sheet.rows, ownedGear)
    if (!found) {
      navigator.vibrate?.([60, 60, 60])
      return setUnknown(codes.at(-1)?.trim() ?? '')
    }
    const { row, serial, unitId, isNew } = found
    const name = [row.item.name, serial].filter(Boolean).join(', ')
    if (isNew && unitId) actions.setPart(row, { unitId, condition: 'ok' })
    navigator.vibrate?.(40)
    setUnknown('')
    setLast({
      rowId: row.key,
      text: isNew ? name : t('handover.known', '{name} is ticked already.', { name }),
    })
  }
  useKeyboardWedgeScanner(handleCode, { isActive: isActive && !sheet.isClosed })
  const message = unknown
    ? { text: t('handover.unknown', 'Nothing here has the code {code}.', { code: unknown }), isFault: true }
    : last && { text: last.text, isFault: false }
  return { last, message, handleCode }
}
