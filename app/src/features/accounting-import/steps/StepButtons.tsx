import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import './StepButtons.css'

interface StepButtonsProps {
  onBack: () => void
  action: string
  onNext: () => void
  isBusy?: boolean
  disabledReason?: string | undefined
}

export function StepButtons({ onBack, action, onNext, isBusy, disabledReason }: StepButtonsProps) {
  const { t } = useTranslation()
  return (
    <div className="line import-buttons">
      <Button disabled={isBusy} onClick={onBack}>
        {t('accountingImport.back', 'Back')}
      </Button>
      <Button variant="primary" busy={isBusy} disabledReason={disabledReason} onClick={onNext}>
        {action}
      </Button>
    </div>
  )
}
