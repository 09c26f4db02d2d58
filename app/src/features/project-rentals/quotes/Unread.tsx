import { useTranslation } from '@/i18n'

/** Nothing of a quote is dropped in silence. */
export function Unread({ lines = [] }: { lines?: readonly string[] | undefined }) {
  const { tPlural } = useTranslation()
  if (!lines.length) return null
  return (
    <div className="quote-unread">
      <h3>
        {tPlural('rentalQuote.unread', lines.length, {
          one: '{count} line was not read as gear',
          other: '{count} lines were not read as gear',
        })}
      </h3>
      <ul>
        {lines.map((line, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two lines may say the same
          <li key={index} className="muted">
            {line}
          </li>
        ))}
      </ul>
    </div>
  )
}
