const fieldNames = [
  'companyAddress',
  'companyPhoneNumber',
  'companyOpeningBank',
  'companyOpeningBankNumber',
  'tipText', // the remark
] as const;

export type MoreInfoField = (typeof fieldNames)[number];

/** Optional details of an invoice. */
export type MoreInfo = Partial<Record<MoreInfoField, string>>;

/** Address and phone number share one line of the invoice, as do bank and account number. */
const fieldsOnSameLine: Partial<Record<MoreInfoField, MoreInfoField>> = {
  companyAddress: 'companyPhoneNumber',
  companyPhoneNumber: 'companyAddress',
  companyOpeningBank: 'companyOpeningBankNumber',
  companyOpeningBankNumber: 'companyOpeningBank',
};

export const MAX_LINE_LENGTH = 49;
export const MAX_REMARK_LENGTH = 80;

export function getMaxLength(name: MoreInfoField, info: MoreInfo): number {
  const otherField = fieldsOnSameLine[name];
  return otherField ? MAX_LINE_LENGTH - (info[otherField]?.length ?? 0) : MAX_REMARK_LENGTH;
}

export function omitEmptyFields(info: MoreInfo): MoreInfo {
  return Object.fromEntries(fieldNames.flatMap((name) => (info[name] ? [[name, info[name]]] : [])));
}
