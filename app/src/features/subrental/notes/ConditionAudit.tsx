import { Columns2, Crosshair, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useRecord } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import { serialsOf } from '@/data/owned-gear'
import { ownedGear } from '@/data/records/ownedGear'
import type { NoteKind, NoteRow } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { SheetComparison } from '@/shared/components/scratch-sheet/SheetComparison'
import { SheetEditor } from '@/shared/components/scratch-sheet/SheetEditor'
import { useConditionAudit } from './useConditionAudit'

interface AuditActionsProps {
  row: NoteRow
  rentalId: string
  kind: NoteKind
  isClosed: boolean
  onOpen: (sheet: OpenSheet) => void
}

export interface OpenSheet {
  gearId: string
  mode: 'editor' | 'comparison'
}

/** Below a line with a lens or monitor: the way to its condition sheet, and what is new on it. */
export function AuditActions({ row, rentalId, kind, isClosed, onOpen }: AuditActionsProps) {
  const { t, tPlural } = useTranslation()
  const uid = useCurrentUid()
  const audit = useConditionAudit(row.gearItem, rentalId, kind)
  const gearId = row.gearItem?.id
  if (!audit || !gearId) return null
  const { sheet, newMarks } = audit
  const isWaiting = sheet?.status === 'submitted'
  const query = new URLSearchParams({ subrental: rentalId, item: gearId, type: 'damaged' })
  for (const { serial, condition } of row.units) {
    if (serial && condition && condition !== 'ok') query.append('serial', serial)
  }
  return (
    <li className="audit">
      {newMarks > 0 && (
        <span className="text-warning">
          {tPlural('handover.audit.new', newMarks, {
            one: '{count} new mark since the pickup',
            other: '{count} new marks since the pickup',
          })}
        </span>
      )}
      <span className="line">
        {!isWaiting && !isClosed && (
          <Button
            size="sm"
            icon={Crosshair}
            disabledReason={
              uid
                ? undefined
                : t('handover.audit.signIn', 'Sign in first: a condition sheet says who has made it.')
            }
            onClick={() => onOpen({ gearId, mode: 'editor' })}
          >
            {t('handover.audit.mark', 'Mark scratches')}
          </Button>
        )}
        {sheet && (
          <Button size="sm" icon={Columns2} onClick={() => onOpen({ gearId, mode: 'comparison' })}>
            {isWaiting
              ? t('handover.audit.review', 'Approve or reject')
              : t('handover.audit.show', 'Show sheet')}
          </Button>
        )}
        {newMarks > 0 && (
          <Link className="ui-button sm" to={`/damage-reports/new?${query}`}>
            <TriangleAlert aria-hidden="true" />
            {t('damageReports.report', 'Report damage')}
          </Link>
        )}
      </span>
    </li>
  )
}

interface ConditionAuditProps extends OpenSheet {
  rentalId: string
  kind: NoteKind
  onClose: () => void
}

/** The sheet itself. The renter signs it, then the owner approves or rejects it. */
export function ConditionAudit({ gearId, mode, rentalId, kind, onClose }: ConditionAuditProps) {
  const item = useRecord(ownedGear, gearId)
  const uid = useCurrentUid()
  const audit = useConditionAudit(item, rentalId, kind)
  // What was there when somebody began to mark stays the beginning of this sheet.
  const [begun] = useState(audit)
  if (!item || !audit || !begun) return null
  const { name, mount, diagram, purpose } = audit
  const sheet = { itemId: gearId, name, mount, diagram, onClose }
  if (mode === 'editor') {
    return uid ? (
      <SheetEditor
        {...sheet}
        uid={uid}
        baseline={begun.parent}
        audit={{ purpose, transactionId: rentalId }}
      />
    ) : null
  }
  return (
    <SheetComparison
      {...sheet}
      uid={uid}
      serialNumber={serialsOf(item).join(', ')}
      assetTag={item.asset_tag}
      versions={item.scratch_sheet_versions ?? []}
      first={audit.sheet?.id}
    />
  )
}
