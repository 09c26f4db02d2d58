/** Tells a company from a person by its name: "Kranich GmbH". */
export const legalForm =
  /(?<![\p{L}\p{N}])(?:GmbH|mbH|UG|AG|KG|OHG|GbR|SE|e\. ?K\.?|eK|e\. ?V\.?|Ltd|Limited|Inc|LLC|LLP|PLC|plc|Corp|S\.A\.|SARL|S\.r\.l\.|B\.V\.|ApS|Oy|s\.r\.o\.)(?![\p{L}\p{N}])/u
