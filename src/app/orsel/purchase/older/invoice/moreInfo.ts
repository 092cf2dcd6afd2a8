const names = [
  'companyAddress',
  'companyPhoneNumber',
  'companyOpeningBank',
  'companyOpeningBankNumber',
  'tipText',
] as const;

export type InfoName = (typeof names)[number];

/** What may stand on an invoice besides its title; only what has been filled in. */
export type MoreInfo = Partial<Record<InfoName, string>>;

/** Address and phone share one line of the invoice, and so do bank and account. */
const neighbours: Partial<Record<InfoName, InfoName>> = {
  companyAddress: 'companyPhoneNumber',
  companyPhoneNumber: 'companyAddress',
  companyOpeningBank: 'companyOpeningBankNumber',
  companyOpeningBankNumber: 'companyOpeningBank',
};

export const LINE = 49;
export const REMARK = 80;

/** How many characters a field may have beside what its neighbour has. */
export function roomFor(name: InfoName, info: MoreInfo): number {
  const neighbour = neighbours[name];
  return neighbour ? LINE - (info[neighbour]?.length ?? 0) : REMARK;
}

export function filledIn(info: MoreInfo): MoreInfo {
  return Object.fromEntries(names.flatMap((name) => (info[name] ? [[name, info[name]]] : [])));
}
