/*
 * Renders the button that opens the proposal dialog, either as an icon or with its words, and
 * keeps whether the dialog is open. The dialog's code is a separate chunk, loaded lazily and
 * handed to a preload hook, so the button does not pull it into its own bundle.
 */
import { WandSparkles } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, type ButtonVariant, IconButton } from '@/shared/components'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

/**
 * Created once at module level: a lazy component made during render would be a new type each time
 * and lose its state.
 */
const GenerateGearDialog = lazyWithRetry(() => import('./GenerateGearDialog'), {
  componentName: 'GenerateGearDialog',
})

interface GenerateGearProps {
  projectId: string
  variant?: ButtonVariant
  className?: string
  /** The icon alone, where the words stand on another tab. */
  isCompact?: boolean
}

/** The button that runs the project's rules and shows what they would add before anything changes. */
export function GenerateGear({ projectId, variant, className, isCompact }: GenerateGearProps) {
  const { t } = useTranslation()
  const label = t('autoGear.generate.title', 'Generate gear')
  const [isOpen, setIsOpen] = useState(false)
  usePreload(GenerateGearDialog)
  // The dialog is mounted only while open, so its local state starts afresh at each opening. The
  // fallback is empty, so nothing shows until the code has arrived.
  return (
    <>
      {isCompact ? (
        <IconButton icon={WandSparkles} variant={variant} label={label} onClick={() => setIsOpen(true)} />
      ) : (
        <Button icon={WandSparkles} variant={variant} className={className} onClick={() => setIsOpen(true)}>
          {label}
        </Button>
      )}
      {isOpen && (
        <Suspense fallback={null}>
          <GenerateGearDialog projectId={projectId} onClose={() => setIsOpen(false)} />
        </Suspense>
      )}
    </>
  )
}
