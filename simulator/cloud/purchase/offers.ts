import type { Merch } from '@orsel/cloud/api/responses/purchase';
import { payment } from '@orsel/foundation/constants/payment';
import { settings } from '@orsel/foundation/settings';

const { LOCK_SERVICE_TYPE: kind, LOCK_SERVICE_SPEC, LOCK_SERVICE_MERCH_REFUND: refund } = payment;

/** A cloud service, regardless of its duration. */
export interface Spec {
  readonly specId: string;
  readonly type: number;
  /** A `LOCK_SERVICE_SPEC`. A higher number is a better service. */
  readonly spec: number;
  readonly specName: string;
  /** In fen, for 30 days. */
  readonly price: number;
}

const storage = (days: number, spec: number, price: number): Spec => ({
  specId: `storage-${days}`,
  type: kind.ROLLING_CLOUD_STORAGE,
  spec,
  specName: `${days}天滚动云存储`,
  price,
});

export const specs = {
  intercom: {
    specId: 'intercom-3',
    type: kind.VISUAL_INTERCOM,
    spec: LOCK_SERVICE_SPEC.THREE_MINUTE_VISUAL_INTERCOM,
    specName: '3分钟可视对讲',
    price: 590,
  },
  storage3: storage(3, LOCK_SERVICE_SPEC.THREE_DAY_ROLLING_CLOUD_STORAGE, 390),
  storage7: storage(7, LOCK_SERVICE_SPEC.SEVEN_DAY_ROLLING_CLOUD_STORAGE, 990),
  storage30: storage(30, LOCK_SERVICE_SPEC.THIRTY_DAY_ROLLING_CLOUD_STORAGE, 2590),
} satisfies Record<string, Spec>;

export const findHigherSpecs = ({ type, spec }: Spec) =>
  Object.values(specs).filter((other) => other.type === type && other.spec > spec);

/** `period` is in days, and costs as much as `months` single months. */
const periods = [
  { period: 365, months: 10, name: '年卡' },
  { period: 90, months: 2.8, name: '季卡' },
  { period: 30, months: 1, name: '月卡' },
];

const yearlyOfferBadge = JSON.stringify({
  v: payment.LOCK_SERVICE_MERCH_EXTRA.DEFAULT,
  title: { text: '推荐', bgColor: '#DA1111' },
  content: { text: '买十个月送两个月' },
});

/** Some models need more storage for their pictures. */
const priceFactors: Readonly<Record<string, number | undefined>> = { W7: 1.2 };

export const toMerch = ({ specId, type, specName, price }: Spec): Merch => ({
  merchId: specId,
  specId,
  type,
  seqId: 0,
  name: specName,
  // Upgrades have no period, because they last until the end of the current service.
  period: 0,
  realPrice: price,
  claimPrice: price,
  clause: `${settings.platformUrl}/webapp/app/quillmarshV4/payPkg/terms.html`,
  refund: type === kind.VISUAL_INTERCOM ? refund.SUPPORT_REFUND : refund.NOT_SUPPORT_REFUND,
});

export const listOffers = (deviceModel: string): Merch[] =>
  Object.values(specs).flatMap((spec, specIndex) =>
    periods.map(({ period, months, name }, periodIndex) => ({
      ...toMerch(spec),
      merchId: `${spec.specId}-${period}`,
      // The app shows the highest number first.
      seqId: 100 - specIndex * 10 - periodIndex,
      name: `${spec.specName}${name}`,
      period,
      realPrice: Math.round(spec.price * months * (priceFactors[deviceModel] ?? 1)),
      // The regular price, which the app shows crossed out.
      claimPrice: Math.round((spec.price * 1.2 * period) / 30),
      extra: period === 365 ? yearlyOfferBadge : undefined,
    })),
  );
