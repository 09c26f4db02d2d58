/*
 * Renders a list of outside services as a table with one row for each.
 */
import type { Locale } from '@/i18n'
import type { askedByServer } from './outsideServices'

interface ServicesTableProps {
  services: typeof askedByServer
  locale: Locale
  /** The titles of the columns. */
  titles: [name: string, purpose: string, gets: string]
}

/**
 * The computed key picks the pair of texts in the chosen language, purpose first and then what the
 * service gets. The titles have to come in the same order as the cells.
 */
export function ServicesTable({ services, locale, titles }: ServicesTableProps) {
  return (
    <table>
      <thead>
        <tr>
          {titles.map((title) => (
            <th key={title}>{title}</th>
          ))}
        </tr>
      </thead>
      <tbody>
        {services.map(({ name, [locale]: [purpose, gets] }) => (
          <tr key={name}>
            <td>{name}</td>
            <td>{purpose}</td>
            <td>{gets}</td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}
