import { Navigate } from 'react-router'

/** Until accounting has an overview, it begins with the invoices. */
export default function AccountingRoute() {
  return <Navigate to="/accounting/invoices" replace />
}
