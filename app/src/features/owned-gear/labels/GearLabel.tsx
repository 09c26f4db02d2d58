import { QrCode as QrIcon } from 'lucide-react'
import { useState } from 'react'
import type { LabelTarget } from '@/data/owned-gear'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import type { LabelledThing } from '@/shared/components/labels/LabelDialog'
import { QrCode } from '@/shared/components/labels/QrCode'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import './GearLabel.css'

export const LabelDialog = lazyWithRetry(
  async () => ({ default: (await import('@/shared/components/labels/LabelDialog')).LabelDialog }),
  { componentName: 'LabelDialog' },
)

interface GearLabelProps {
  target: LabelTarget
  title: string
  /** Says what scanning the label does. */
  hint: string
  printText: string
  /** What is printed: also one for each unit. */
  things: () => readonly LabelledThing[]
}

/** The code of an item or a set, to scan it here or to print it. */
export function GearLabel({ target, title, hint, printText, things }: GearLabelProps) {
  const { t } = useTranslation()
  const [printed, setPrinted] = useState<readonly LabelledThing[] | null>(null)
  return (
    <section className="gear-label" data-tour="gear-label">
      <h3>{title}</h3>
      <div className="line">
        <QrCode
          id={target.qrDomId}
          text={target.url}
          label={t('labels.codeOf', 'QR code of {name}', { name: target.title })}
        />
        <div className="grow">
          <b>{target.title}</b>
          {target.subtitle && <p className="secondary">{target.subtitle}</p>}
          <p className="secondary">{hint}</p>
          <Button size="sm" icon={QrIcon} onClick={() => setPrinted(things())}>
            {printText}
          </Button>
        </div>
      </div>
      {printed && (
        <DialogOnDemand onClose={() => setPrinted(null)}>
          <LabelDialog things={printed} onClose={() => setPrinted(null)} />
        </DialogOnDemand>
      )}
    </section>
  )
}
