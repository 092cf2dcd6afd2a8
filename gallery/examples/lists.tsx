import { ExpandableList } from '@components/ExpandableList';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { PagedList } from '@orsel/framework/widgets/PagedList';
import { PagedListView } from '@orsel/framework/widgets/PagedListView';
import type { Examples, Screen } from '../Example';

const DEFAULT_PAGE_COUNT = 4;

function createRecordList({ store }: Screen, pageCount = DEFAULT_PAGE_COUNT) {
  const list = new PagedList<string>(store, {
    fetch: async (page, pageSize) => {
      const rows = Array.from(
        { length: page < pageCount ? pageSize : 3 },
        (_, index) => `Record ${(page - 1) * pageSize + index + 1}`,
      );
      await new Promise((resolve) => setTimeout(resolve, 1000));
      return { data: pageCount > 0 ? rows : [] };
    },
    keyOf: (row) => row,
  });
  list.refresh();
  return list;
}

const row = (title: string) => <NormalTextCell title={title} needBorder />;
const empty = { text: 'No records', icon: 'clockAlertOutline' } as const;

export const lists: Examples = {
  'Paged list': (screen) => (
    <PagedListView list={createRecordList(screen)} renderRow={row} empty={empty} />
  ),
  'Empty list': (screen) => (
    <PagedListView list={createRecordList(screen, 0)} renderRow={row} empty={empty} />
  ),
  'Expandable groups': () => (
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
          // `true` closes the other groups.
          onClick={() => toggleStatus(true)}
          rightIcon={() => <Icon name={status ? 'chevronDown' : 'chevronRight'} />}
        />
      )}
      renderGroupListItem={({ item }) => <NormalTextCell key={item} title={item} needBorder />}
    />
  ),
};
