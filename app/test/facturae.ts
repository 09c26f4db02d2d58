/**
 * A Spanish file with several invoices: of each its net sum, and the income tax that is withheld. Written by hand after
 * the public schema: no real file was at hand.
 */
export const facturae = ({ version = '3.2.2', invoices = [[100, 0]], signature = '' } = {}) =>
  `<fe:Facturae xmlns:fe="http://www.facturae.gob.es/formato/Versiones/Facturaev3_2_2.xml"><FileHeader><SchemaVersion>${version}</SchemaVersion></FileHeader><Parties><SellerParty><TaxIdentification><ResidenceTypeCode>R</ResidenceTypeCode><TaxIdentificationNumber>B12345678</TaxIdentificationNumber></TaxIdentification><LegalEntity><CorporateName>Grúas del Sur SL</CorporateName><AddressInSpain><Address>Calle 1</Address><PostCode>28001</PostCode><Town>Madrid</Town><CountryCode>ESP</CountryCode></AddressInSpain></LegalEntity></SellerParty></Parties><Invoices>${invoices
    .map(
      ([net = 0, withheld = 0], index) =>
        `<Invoice><InvoiceHeader><InvoiceNumber>${index + 7}</InvoiceNumber><InvoiceSeriesCode>A</InvoiceSeriesCode></InvoiceHeader><InvoiceIssueData><IssueDate>2026-02-19</IssueDate><InvoiceCurrencyCode>EUR</InvoiceCurrencyCode></InvoiceIssueData><TaxesOutputs><Tax><TaxRate>21.00</TaxRate><TaxableBase><TotalAmount>${net}</TotalAmount></TaxableBase><TaxAmount><TotalAmount>${net * 0.21}</TotalAmount></TaxAmount></Tax></TaxesOutputs><InvoiceTotals><TotalGrossAmount>${net}</TotalGrossAmount><TotalGrossAmountBeforeTaxes>${net}</TotalGrossAmountBeforeTaxes><TotalTaxOutputs>${net * 0.21}</TotalTaxOutputs><TotalTaxesWithheld>${withheld}</TotalTaxesWithheld><InvoiceTotal>${net * 1.21 - withheld}</InvoiceTotal></InvoiceTotals><Items><InvoiceLine><ItemDescription>Grúa</ItemDescription><Quantity>1</Quantity><UnitPriceWithoutTax>${net}</UnitPriceWithoutTax><GrossAmount>${net}</GrossAmount></InvoiceLine></Items><PaymentDetails><Installment><InstallmentDueDate>2026-03-05</InstallmentDueDate><AccountToBeCredited><IBAN>ES9121000418450200051332</IBAN></AccountToBeCredited></Installment></PaymentDetails></Invoice>`,
    )
    .join('')}</Invoices>${signature}</fe:Facturae>`
