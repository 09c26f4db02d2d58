/*
 * Opens the dialog of a gear source, either from a button or from the page's next step. Both ways
 * share one hook, which keeps the open state, preloads the dialog's component and renders it only
 * while it is open. The components are cached for the whole module, so different places that offer
 * the same source use the same one.
 */
import { type ComponentType, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useTranslation } from '@/i18n'
import { Button, IconButton } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import type { GearSource, GearSourceProps } from '@/shared/contexts/registries'
import { usePageAction } from '@/shared/hooks/ui/usePageAction'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { lazyWithRetry, type PreloadableComponent } from '@/shared/utils/lazyWithRetry'

type SourceDialog = PreloadableComponent<ComponentType<GearSourceProps>>
/**
 * The key is the source object itself, so a source has to keep its identity: an equal copy would
 * get a component of its own.
 */
const loaded = new Map<GearSource, SourceDialog>()

/**
 * Making the lazy component anew on each render would give React a new type each time, and an open
 * dialog would be unmounted and lose its state.
 */
function dialogOf(source: GearSource): SourceDialog {
  const known = loaded.get(source)
  if (known) return known
  const component = lazyWithRetry(source.load, { componentName: source.id })
  loaded.set(source, component)
  return component
}

interface SourceProps {
  source: GearSource
  projectId: string
}

/** Opens a dialog that shows what it would put on the gear list before anything changes. Viewers get none. */
function useSource({ source, projectId }: SourceProps) {
  const { canEdit } = useProjectAccess(projectId)
  const [isOpen, setIsOpen] = useState(false)
  const SourceDialog = dialogOf(source)
  usePreload(SourceDialog)
  return {
    canEdit,
    open: () => setIsOpen(true),
    dialog: isOpen && (
      <DialogOnDemand onClose={() => setIsOpen(false)}>
        <SourceDialog projectId={projectId} onClose={() => setIsOpen(false)} />
      </DialogOnDemand>
    ),
  }
}

interface GearSourceButtonProps extends SourceProps {
  /** The icon alone, where there is no room for words. */
  isCompact?: boolean
}

export function GearSourceButton({ isCompact, ...props }: GearSourceButtonProps) {
  const { t } = useTranslation()
  const { canEdit, open, dialog } = useSource(props)
  // Has to follow `useSource`, since hooks must run in the same order on every render. It also
  // takes away an open dialog when the right to edit ends.
  if (!canEdit) return null
  const { icon, titleKey, title } = props.source
  const label = t(titleKey, title)
  return (
    <>
      {isCompact ? (
        <IconButton icon={icon} label={label} data-tour="generate-gear" onClick={open} />
      ) : (
        <Button icon={icon} data-tour="generate-gear" onClick={open}>
          {label}
        </Button>
      )}
      {dialog}
    </>
  )
}

/** Offers the source as the next step, like the blue button of the project's tab. */
export function GearSourceStep(props: SourceProps) {
  const { t } = useTranslation()
  const { canEdit, open, dialog } = useSource(props)
  const { icon, titleKey, title } = props.source
  // The hook is called for viewers too, with null, because a hook must not be called
  // conditionally.
  usePageAction('next', canEdit ? { icon, label: t(titleKey, title), run: open } : null)
  return dialog
}
