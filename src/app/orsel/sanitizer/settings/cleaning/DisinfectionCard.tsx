import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { hourText } from '../hours/pickHour';
import type { Disinfections } from './Disinfections';

interface DisinfectionCardProps {
  title?: string;
  note?: string;
  disinfections: Disinfections;
}

const ordinals = [
  'sanitizerAutoCleanSettingPage.firstDisinfectTimeTitle',
  'sanitizerAutoCleanSettingPage.secondDisinfectTimeTitle',
  'sanitizerAutoCleanSettingPage.thirdDisinfectTimeTitle',
] as const;

/** How often, when and for how long a sanitizer disinfects the air. */
export const DisinfectionCard = observer(function DisinfectionCard(props: DisinfectionCardProps) {
  const { disinfections, ...words } = props;
  const { plan, pickCount, pickStart, pickDuration } = disinfections;
  const row = (title: string, content: string | number | undefined, onClick: () => unknown) => (
    <NormalTextCell
      key={title}
      title={title}
      content={String(content ?? '-')}
      disabled={!plan}
      showEntryIcon
      onClick={onClick}
    />
  );
  return (
    <CellGroup {...words}>
      {row(
        strings('sanitizerAutoCleanSettingPage.autoDisinfectCountTitle'),
        plan?.hours.length,
        pickCount,
      )}
      {ordinals
        .slice(0, plan?.hours.length ?? 1)
        .map((title, place) =>
          row(strings(title), plan && hourText(plan.hours[place] ?? 0), () => pickStart(place)),
        )}
      {row(
        strings('sanitizerAutoCleanSettingPage.autoDisinfectTimeTitle'),
        plan?.duration,
        pickDuration,
      )}
    </CellGroup>
  );
});
