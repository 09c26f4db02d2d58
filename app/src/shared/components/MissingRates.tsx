import { ButtonLink, Notice } from '@/shared/components'
import { useMissingRates } from '@/shared/hooks/documents/useMissingRates'

/** Says above sums in euros what is in none of them. */
export function MissingRates({ className }: { className?: string }) {
  const missing = useMissingRates()
  if (!missing) return null
  const { title, detail, action, to } = missing
  return (
    <Notice
      tone="warning"
      {...(className && { className })}
      title={title}
      actions={
        <ButtonLink size="sm" to={to}>
          {action}
        </ButtonLink>
      }
    >
      {detail}
    </Notice>
  )
}
