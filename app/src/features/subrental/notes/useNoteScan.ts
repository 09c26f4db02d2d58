import { useState } from 'react'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { matchScanToNoteRow, type NoteRow, type NoteSheet } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { useKeyboardWedgeScanner } from '@/shared/hooks/device/useKeyboardWedgeScanner'
import type { NoteActions } from './useNoteActions'
import type { LastScan } from './useScanRowSpotlight'

const isSatisfied = ({ units }: NoteRow) => units.every(({ condition }) => condition)

interface NoteScanOptions {
  sheet: NoteSheet
  ownedGear: readonly OwnedGearItem[]
  actions: NoteActions
  /** Not while another dialog is open above the note. */
  isActive: boolean
}

/** Ticks what is scanned. A code stands for one unit, so that a second look at it counts nothing twice. */
export function useNoteScan({ sheet, ownedGear, actions, isActive }: NoteScanOptions) {
  const { t } = useTranslation()
  const [last, setLast] = useState<(LastScan & { text: string }) | null>(null)
  const [unknown, setUnknown] = useState('')
  const handleCode = (...codes: string[]) => {
    const options = { ownedGear, isSatisfied }
    const match = codes.map((code) => matchScanToNoteRow(code, sheet.rows, options)).find(Boolean)
    if (!match) {
      navigator.vibrate?.([60, 60, 60])
      return setUnknown(codes.at(-1)?.trim() ?? '')
    }
    const { row, serial } = match
    const name = [row.item.name, serial].filter(Boolean).join(', ')
    const unit = serial
      ? row.units.find((one) => one.id === serial || one.serial.toLowerCase() === serial.toLowerCase())
      : row.units[0]
    const unitId = unit?.id ?? serial
    // Whatever is scanned is there, also where somebody has missed it before.
    const isFound = unit?.parts[0]?.condition === 'missing'
    const isNew = !!unitId && (isFound || (!unit?.condition && !isSatisfied(row)))
    if (isNew) actions.setPart(row, { unitId, condition: 'ok' })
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
