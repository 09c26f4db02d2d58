import { Archive } from 'lucide-react'
import { useState } from 'react'
import { updateOwnedGear } from '@/core/owned-gear'
import { takeBack } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import { archiveCondition, findBaseline } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'

/** The sheet on which lenses and monitors have their scratches: what both sides accepted last, and a new beginning. */
export function CheckIn({ item, category }: { item: OwnedGearItem; category: string }) {
  const { t, tPlural } = useTranslation()
  const uid = useCurrentUid()
  const [isAsked, setIsAsked] = useState(false)
  const baseline = findBaseline(item)
  const archive = () => {
    setIsAsked(false)
    if (!uid) return
    const changes = updateOwnedGear([item.id], (stored) => ({
      ...stored,
      ...archiveCondition(stored, { uid, category }),
    }))
    showToast({
      message: t('ownedGear.checkIn.done', 'New baseline, without marks'),
      action: { label: t('common.undo', 'Undo'), onClick: () => takeBack(changes) },
    })
  }
  return (
    <div className="check-in">
      <p>
        <b>{t('ownedGear.checkIn.title', 'Condition check-in')}</b>
        <br />
        <span className="secondary">
          {baseline
            ? tPlural(
                'ownedGear.checkIn.baseline',
                baseline.markers.length,
                { one: 'Baseline of {date}: {count} mark', other: 'Baseline of {date}: {count} marks' },
                { date: formatDate(baseline.createdAt) },
              )
            : t('ownedGear.checkIn.none', 'No baseline yet')}
        </span>
      </p>
      <Button
        size="sm"
        icon={Archive}
        disabledReason={
          uid ? undefined : t('ownedGear.checkIn.signIn', 'Sign in first: a baseline says whose it is.')
        }
        onClick={() => setIsAsked(true)}
      >
        {t('ownedGear.checkIn.reset', 'Archive & Reset')}
      </Button>
      <ConfirmDialog
        isOpen={isAsked}
        title={t('ownedGear.checkIn.ask', 'Start a new baseline?')}
        message={t(
          'ownedGear.checkIn.text',
          'The sheet begins without marks and the condition becomes Mint. Earlier sheets stay as history.',
        )}
        confirmText={t('ownedGear.checkIn.reset', 'Archive & Reset')}
        onCancel={() => setIsAsked(false)}
        onConfirm={archive}
      />
    </div>
  )
}
