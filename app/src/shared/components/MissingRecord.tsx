import type { ComponentProps } from 'react'
import { useMayArrive } from '@/core/records'
import { useTranslation } from '@/i18n'
import { EmptyState } from './EmptyState'

/** Stands where an address leads to a record that this device doesn't have, or not yet: then the record takes its place. */
export function MissingRecord({
  title,
  description,
  action,
}: Pick<ComponentProps<typeof EmptyState>, 'title' | 'description' | 'action'>) {
  const { t } = useTranslation()
  const mayArrive = useMayArrive()
  return (
    <EmptyState
      illustration="search"
      title={mayArrive ? t('sync.arriving', 'Your data is still arriving on this device') : title}
      description={
        mayArrive ? t('sync.arrivingText', 'This page opens as soon as what it shows is here.') : description
      }
      action={action}
    />
  )
}
