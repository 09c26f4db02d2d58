import type { ComponentProps } from 'react'
import { classNames } from '@/shared/utils/classNames'
import './CrewTable.css'

/** People below each other and days side by side; names and days stay in sight. */
export const CrewTable = ({ className, ...table }: ComponentProps<'table'>) => (
  <div className={classNames('ui-crew-table', className)}>
    <table {...table} />
  </div>
)
