const names = [
  'companyAddress',
  'companyPhoneNumber',
  'companyOpeningBank',
  'companyOpeningBankNumber',
  'tipText',
] as const;

export type MoreInfoField = (typeof names)[number];

/** What may stand on an invoice besides its title; only what has been filled in. */
export type MoreInfo = Partial<Record<MoreInfoField, string>>;

/** Address and phone share one line of the invoice, and so do bank and account. */
const neighbours: Partial<Record<MoreInfoField, MoreInfoField>> = {
  companyAddress: 'companyPhoneNumber',
  companyPhoneNumber: 'companyAddress',
  companyOpeningBank: 'companyOpeningBankNumber',
  companyOpeningBankNumber: 'companyOpeningBank',
};

export const MAX_LINE_LENGTH = 49;
export const MAX_REMARK_LENGTH = 80;

/** How many characters a field may have beside what its neighbour has. */
export function getMaxLength(name: MoreInfoField, info: MoreInfo): number {
  const neighbour = neighbours[name];
  return neighbour ? MAX_LINE_LENGTH - (info[neighbour]?.length ?? 0) : MAX_REMARK_LENGTH;
}

export function omitEmptyFields(info: MoreInfo): MoreInfo {
  return Object.fromEntries(names.flatMap((name) => (info[name] ? [[name, info[name]]] : [])));
}
