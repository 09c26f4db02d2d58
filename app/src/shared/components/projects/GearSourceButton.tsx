import { type ComponentType, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useTranslation } from '@/i18n'
import { Button, type ButtonVariant, IconButton } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import type { GearSource, GearSourceProps } from '@/shared/contexts/registries'
import { useOwnButton } from '@/shared/hooks/ui/usePageAction'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { lazyWithRetry, type PreloadableComponent } from '@/shared/utils/lazyWithRetry'

type SourceDialog = PreloadableComponent<ComponentType<GearSourceProps>>
const loaded = new Map<GearSource, SourceDialog>()

function dialogOf(source: GearSource): SourceDialog {
  const known = loaded.get(source)
  if (known) return known
  const component = lazyWithRetry(source.load, { componentName: source.id })
  loaded.set(source, component)
  return component
}

interface GearSourceButtonProps {
  source: GearSource
  projectId: string
  variant?: ButtonVariant
  className?: string
  /** The icon alone, where there is no room for words. */
  isCompact?: boolean
}

/** Opens a dialog that shows what it would put on the gear list before anything changes. Viewers get none. */
export function GearSourceButton({
  source,
  projectId,
  variant,
  className,
  isCompact,
}: GearSourceButtonProps) {
  const { t } = useTranslation()
  const { canEdit } = useProjectAccess(projectId)
  const [isOpen, setIsOpen] = useState(false)
  const SourceDialog = dialogOf(source)
  usePreload(SourceDialog)
  useOwnButton(canEdit && variant === 'primary')
  if (!canEdit) return null
  const label = t(source.titleKey, source.title)
  return (
    <>
      {isCompact ? (
        <IconButton
          icon={source.icon}
          variant={variant}
          label={label}
          data-tour="generate-gear"
          onClick={() => setIsOpen(true)}
        />
      ) : (
        <Button
          icon={source.icon}
          variant={variant}
          className={className}
          data-tour="generate-gear"
          onClick={() => setIsOpen(true)}
        >
          {label}
        </Button>
      )}
      {isOpen && (
        <DialogOnDemand onClose={() => setIsOpen(false)}>
          <SourceDialog projectId={projectId} onClose={() => setIsOpen(false)} />
        </DialogOnDemand>
      )}
    </>
  )
}
