import { useState } from 'react'
import { countUnits, isOwnedGearThere, purchaseDatesOf, serialsOf } from '@/data/owned-gear'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog, ProgressBar, ToggleSwitch } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import { stateLabel } from '@/shared/components/gearStateWords'
import { useAuthContext } from '@/shared/contexts/appContexts'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { useUnprintableNames } from '@/shared/hooks/documents/useUnprintableNames'
import { getCurrencySign } from '@/shared/utils/currency'
import { underscored } from '@/shared/utils/io/fileName'
import { isValueEstimated } from '../valueEach'
import { replacementOf } from './gearFilter'
import { groupGear } from './groupGear'
import { useCategoryName } from './useCategoryName'
import './ListPdfDialog.css'

interface ListPdfDialogProps {
  items: readonly ListedGear[]
  onClose: () => void
}

/** "Owned_Gear_List_Ida_2026-03-05" */
const fileNameOf = (title: string, owner = '') =>
  [title, owner, new Date().toISOString().slice(0, 10)].map(underscored).filter(Boolean).join('_')

/** The register on paper, or a chosen part of it. */
export function ListPdfDialog({ items, onClose }: ListPdfDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const { user, userProfile } = useAuthContext().auth
  const { progress, exportPdf, cancel } = useDocumentExport()
  const tellUnprintable = useUnprintableNames()
  const categoryName = useCategoryName()
  const [left, setLeft] = useState<ReadonlySet<string>>(new Set())
  const [showsValues, setShowsValues] = useState(true)
  const groups = groupGear(items, { by: 'category', isDescending: false }, categoryName)
  const chosen = items.filter(({ id }) => !left.has(id))
  const choose = (changed: readonly ListedGear[], isWanted: boolean) =>
    setLeft((before) => {
      const next = new Set(before)
      for (const { id } of changed) isWanted ? next.delete(id) : next.add(id)
      return next
    })
  const make = async () => {
    const owner = userProfile?.displayName || user?.displayName || ''
    const isAnyThere = chosen.some(isOwnedGearThere)
    const categories = groups.flatMap(({ title = '', entries }) => {
      const wanted = entries.filter(({ id }) => !left.has(id))
      return wanted.length
        ? [
            {
              title,
              items: wanted.map((item) => ({
                name: item.__title,
                brand: item.__title.includes(item.__deviceBrand) ? '' : item.__deviceBrand,
                units: countUnits(item),
                serials: serialsOf(item),
                bought: purchaseDatesOf(item),
                condition: stateLabel(t, item),
                value: !isAnyThere || isOwnedGearThere(item) ? replacementOf(item) : 0,
                isEstimated: isValueEstimated(item),
              })),
            },
          ]
        : []
    })
    const isMade = await exportPdf(
      'ownedGearList',
      { owner, categories, ...(showsValues && { currency: getCurrencySign(locale) }) },
      fileNameOf(t('ownedGear.pdfTitle', 'Owned Gear List'), owner),
      {
        done: t('ownedGear.pdf.done', 'PDF downloaded successfully.'),
        failed: t('ownedGear.pdf.failed', 'Failed to export PDF'),
        isBranded: true,
      },
    )
    if (isMade) tellUnprintable([owner, ...chosen.map(({ __title }) => __title)])
    onClose()
  }
  return (
    <Dialog
      isOpen
      className="gear-list-pdf"
      title={t('ownedGear.pdf.title', 'Export gear as PDF')}
      onClose={onClose}
      onSubmit={() => void make()}
      summary={tPlural('ownedGear.pdf.count', chosen.length, { one: '{count} item', other: '{count} items' })}
      actions={
        progress === null ? (
          <>
            <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
            <Button variant="primary" type="submit" disabled={!chosen.length}>
              {t('ownedGear.pdf.export', 'Export PDF')}
            </Button>
          </>
        ) : (
          <>
            <ProgressBar value={progress} label={t('ownedGear.pdf.busy', 'Making the PDF')} />
            <Button onClick={cancel}>{t('ui.cancel', 'Cancel')}</Button>
          </>
        )
      }
    >
      <ToggleSwitch
        label={t('ownedGear.pdf.values', 'With values')}
        checked={showsValues}
        onChange={() => setShowsValues(!showsValues)}
      />
      <ul>
        {groups.map(({ id, title = '', entries }) => {
          const count = entries.filter((entry) => !left.has(entry.id)).length
          return (
            <li key={id}>
              <Checkbox
                aria-label={title}
                checked={count === entries.length}
                indeterminate={count > 0 && count < entries.length}
                onChange={(isWanted) => choose(entries, isWanted)}
              />
              <Fold title={`${title} (${count})`}>
                {entries.map((item) => (
                  <Checkbox
                    key={item.id}
                    checked={!left.has(item.id)}
                    onChange={(isWanted) => choose([item], isWanted)}
                  >
                    <span className="clip">{item.__title}</span>
                  </Checkbox>
                ))}
              </Fold>
            </li>
          )
        })}
      </ul>
    </Dialog>
  )
}
