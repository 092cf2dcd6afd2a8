/*
 * Shows a `Disinfections` draft as a group of rows: the count, one start time for each
 * disinfection, and the duration they share. A press on a row calls the matching picker of the
 * draft, which replaces `plan`, and the observer then renders the new values. Until there is a
 * plan, the rows are disabled and show a dash, with a single row for the start times.
 */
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

/**
 * The order matches `plan.hours`: a count of 2 shows the first two titles, and the index of a
 * title selects the hour to show and to change.
 */
const startTitles = [
  'sanitizerAutoCleanSettingPage.firstDisinfectTimeTitle',
  'sanitizerAutoCleanSettingPage.secondDisinfectTimeTitle',
  'sanitizerAutoCleanSettingPage.thirdDisinfectTimeTitle',
] as const;

/** The number, the times and the duration of the daily disinfections. */
export const DisinfectionCard = observer(function DisinfectionCard(props: DisinfectionCardProps) {
  const { disinfections, ...texts } = props;
  const { plan, pickCount, pickStart, pickDuration } = disinfections;
  // The title is also the React key, so the titles must differ within the card. `??` replaces only
  // a missing value, so a 0 would still be shown.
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
    <CellGroup {...texts}>
      {row(
        strings('sanitizerAutoCleanSettingPage.autoDisinfectCountTitle'),
        plan?.hours.length,
        pickCount,
      )}
      {startTitles
        .slice(0, plan?.hours.length ?? 1)
        .map((title, index) =>
          row(strings(title), plan && hourText(plan.hours[index] ?? 0), () => pickStart(index)),
        )}
      {row(
        strings('sanitizerAutoCleanSettingPage.autoDisinfectTimeTitle'),
        plan?.duration,
        pickDuration,
      )}
    </CellGroup>
  );
});
