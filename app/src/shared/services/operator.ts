/** Who runs this installation, with what the law asks of them. */
export interface Operator {
  /** The name with its legal form, such as "Kranich Film GmbH". */
  name: string
  /** The lines of the address. */
  address: string[]
  email: string
  phone?: string
  representedBy?: string
  /** The register with the number in it, such as "Amtsgericht Hamburg, HRB 12345". */
  register?: string
  vatId?: string
  /** Where people can complain about how their data is treated. */
  supervisoryAuthority?: string
  /** Where the supervisory authority takes notices of data that got into wrong hands. */
  breachForm?: string
  /** The days on which agreements about the processing of data were signed, by the names of the register. */
  agreements?: Record<string, string>
  dataProtectionContact?: string
  /** Place and country of the server. */
  serverLocation?: string
}

/** The build puts there what the file behind `OPERATOR_FILE` says. */
declare const __OPERATOR__: Operator | null

/** Null where the installation names none. */
export const getOperator = (): Operator | null => (typeof __OPERATOR__ === 'undefined' ? null : __OPERATOR__)
