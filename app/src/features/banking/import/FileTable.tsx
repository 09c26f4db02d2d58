import type { ReactNode } from 'react'
import './FileTable.css'

interface FileTableProps {
  caption?: string
  columns: readonly string[]
  rows: readonly (readonly ReactNode[])[]
  /** The last column holds amounts. */
  endsWithAmounts?: boolean
}

/** The first rows of a file, as it has them. Nothing in it has an id but its place. */
export const FileTable = ({ caption, columns, rows, endsWithAmounts = false }: FileTableProps) => {
  const classOf = (place: number) => (endsWithAmounts && place === columns.length - 1 ? 'number' : undefined)
  return (
    <div className="bank-table">
      <table>
        {caption && <caption className="text-left secondary">{caption}</caption>}
        <thead>
          <tr>
            {columns.map((column, place) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a column is its place
              <th key={place} className={classOf(place)}>
                {column}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((cells, row) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two rows may be equal
            <tr key={row}>
              {columns.map((_, place) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: as above
                <td key={place} className={classOf(place)}>
                  {cells[place]}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}
