import { ExpandableList } from '@components/ExpandableList';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { BaseResponse } from '@orsel/foundation/results/BaseResponse';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import { PagedListView } from '@orsel/framework/widgets/PagedListView';
import type { Specimens } from '../Specimen';

const PAGES = 4;

/** Answers a second later, as a cloud far away does. */
function records(count = PAGES) {
  const owner = { hasEnded: false, onFinish: () => undefined, onError: () => undefined };
  const list = new PagedList<string>(owner, {
    ask: (to, page, pageSize) => {
      const rows = Array.from(
        { length: page < count ? pageSize : 3 },
        (_, index) => `Record ${(page - 1) * pageSize + index + 1}`,
      );
      setTimeout(() => to.onFinish(new BaseResponse(0, count > 0 ? rows : [])), 1000);
    },
    keyOf: (row) => row,
  });
  list.refresh();
  return list;
}

const row = (title: string) => <NormalTextCell title={title} needBorder />;
const empty = <Text style={textStyles.detail}>No records</Text>;

export const lists: Specimens = {
  'List in pages': () => <PagedListView list={records()} renderRow={row} empty={empty} />,
  'Empty list': () => <PagedListView list={records(0)} renderRow={row} empty={empty} />,
  'Groups that open': () => (
    <ExpandableList
      data={[
        { groupHeaderData: 'Ground floor', groupListData: ['Front door', 'Back door'] },
        { groupHeaderData: 'First floor', groupListData: ['Office', 'Store room'] },
        { groupHeaderData: 'Cellar' },
      ]}
      initialOpenGroups={[0]}
      groupSpacing={10}
      renderGroupHeader={({ status, item, toggleStatus }) => (
        <NormalTextCell
          title={item}
          onClick={() => toggleStatus(true)}
          rightIcon={() => <Icon name={status ? 'chevronDown' : 'chevronRight'} />}
        />
      )}
      renderGroupListItem={({ item }) => <NormalTextCell key={item} title={item} needBorder />}
    />
  ),
};
