/*
 * Renders a button and, once it is pressed, the dialog for generating gear. The dialog is mounted
 * only while open, so state held inside it starts afresh each time.
 */
import { WandSparkles } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, type ButtonVariant } from '@/shared/components'

/**
 * Its code is loaded when the dialog is first rendered, not with the button. Until it arrives the
 * fallback shows nothing.
 */
const GenerateGearDialog = lazy(() => import('./GenerateGearDialog'))

interface GenerateGearProps {
  projectId: string
  variant?: ButtonVariant
  className?: string
}

/** The button that runs the project's rules and shows what they would add before anything changes. */
export function GenerateGear({ projectId, variant, className }: GenerateGearProps) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  return (
    <>
      <Button icon={WandSparkles} variant={variant} className={className} onClick={() => setIsOpen(true)}>
        {t('autoGear.generate.title', 'Generate gear')}
      </Button>
      {isOpen && (
        <Suspense fallback={null}>
          <GenerateGearDialog projectId={projectId} onClose={() => setIsOpen(false)} />
        </Suspense>
      )}
    </>
  )
}
