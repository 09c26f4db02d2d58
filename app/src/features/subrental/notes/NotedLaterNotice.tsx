import type { NoteSheet } from '@/data/rental'
import { partsOfUnit, unitBodyId } from '@/data/rental'
import { type Translate, useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { unitNameOf } from './noteIssues'

const textOf = (t: Translate, condition: 'ok' | 'damaged' | 'missing', what: string) =>
  ({
    ok: t('handover.later.ok', '{what} is fine', { what }),
    damaged: t('handover.later.damaged', '{what} damaged', { what }),
    missing: t('handover.later.missing', '{what} missing', { what }),
  })[condition]

interface NotedLaterNoticeProps {
  sheet: NoteSheet
  onReopen: () => void
}

/** Names what another device has noted while this note was closed: its paper doesn't say it. */
export function NotedLaterNotice({ sheet, onReopen }: NotedLaterNoticeProps) {
  const { t } = useTranslation()
  const { later, rows, note } = sheet
  const findings = later.findings.map(({ rowKey, unitId, partId, condition }) => {
    const row = rows.find(({ key }) => key === rowKey)
    const unit = row?.units.find(({ id }) => id === unitId)
    const parts = row && partId !== unitBodyId ? partsOfUnit(row.item) : []
    const part = parts.find(({ id }) => id === partId)
    const unitName = row && unit ? unitNameOf(row, unit, t) : ''
    const lineName = rows.length > 1 || !unitName ? row?.item.name?.trim() : ''
    const what = [lineName, unitName, part?.name].filter(Boolean).join(', ')
    return textOf(t, condition, what || t('subrentals.form.nameless', 'Without a name'))
  })
  const found = [...findings, later.remarks].filter(Boolean).join('; ')
  if (!found) return null
  const isSigned = !!(note.signatureData || note.houseSignatureData)
  return (
    <Notice
      tone="warning"
      actions={
        <Button size="sm" onClick={onReopen}>
          {t('handover.later.reopen', 'Open again')}
        </Button>
      }
    >
      {isSigned
        ? t('handover.later.signed', 'Since it was signed: {found}', { found })
        : t('handover.later.closed', 'Since it was finalized: {found}', { found })}
    </Notice>
  )
}
