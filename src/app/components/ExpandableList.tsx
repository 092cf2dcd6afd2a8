import { isMotionReduced } from '@platform/reducedMotion';
import { Component, type ReactNode } from 'react';
import {
  FlatList,
  LayoutAnimation,
  ScrollView,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';

interface ExpandableGroup<Header, Row> {
  groupHeaderData: Header;
  groupListData?: readonly Row[];
}

interface ExpandableListProps<Header, Row> {
  data: readonly ExpandableGroup<Header, Row>[];
  /** "View" is for a few groups: it renders all of them, and only the rows inside a group scroll. */
  implementedBy?: 'FlatList' | 'View';
  initialOpenGroups?: readonly number[];
  renderGroupHeader: (header: {
    /** True if the group is open. */
    status: boolean;
    groupId: number;
    item: Header;
    toggleStatus: (closeOthers?: boolean) => void;
  }) => ReactNode;
  renderGroupListItem: (row: { item: Row; rowId: number; groupId: number }) => ReactNode;
  groupStyle?: StyleProp<ViewStyle>;
  groupSpacing?: number;
  style?: StyleProp<ViewStyle>;
}

interface ExpandableListState {
  open: ReadonlySet<number>;
}

export class ExpandableList<Header, Row> extends Component<
  ExpandableListProps<Header, Row>,
  ExpandableListState
> {
  override state: ExpandableListState = { open: new Set(this.props.initialOpenGroups) };

  closeAll(): void {
    this.updateOpenGroups(() => new Set());
  }

  /** Opens or closes a group. */
  toggleGroupStatus(groupId: number, closeOthers = false): void {
    this.updateOpenGroups((open) => {
      const changed = new Set(closeOthers ? [...open].filter((id) => id === groupId) : open);
      if (!changed.delete(groupId)) {
        changed.add(groupId);
      }
      return changed;
    });
  }

  private updateOpenGroups(next: (open: ReadonlySet<number>) => ReadonlySet<number>) {
    if (!isMotionReduced()) {
      LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
    }
    this.setState(({ open }) => ({ open: next(open) }));
  }

  private readonly renderGroup = (
    { groupHeaderData, groupListData = [] }: ExpandableGroup<Header, Row>,
    groupId: number,
  ) => {
    const { groupStyle, groupSpacing, renderGroupHeader, renderGroupListItem } = this.props;
    const status = this.state.open.has(groupId);
    return (
      <View
        key={groupId}
        style={[styles.group, groupStyle, groupId > 0 && { marginTop: groupSpacing }]}
      >
        {renderGroupHeader({
          status,
          groupId,
          item: groupHeaderData,
          toggleStatus: (closeOthers) => this.toggleGroupStatus(groupId, closeOthers),
        })}
        {/* Collapsed rows are only hidden, to keep their state. */}
        <ScrollView bounces={false} nestedScrollEnabled style={!status && styles.closed}>
          {groupListData.map((item, rowId) => renderGroupListItem({ item, rowId, groupId }))}
        </ScrollView>
      </View>
    );
  };

  override render() {
    const { data, implementedBy, style } = this.props;
    if (implementedBy === 'View') {
      return <View style={style}>{data.map(this.renderGroup)}</View>;
    }
    return (
      <FlatList
        data={data}
        extraData={this.state.open}
        keyExtractor={(_, groupId) => String(groupId)}
        renderItem={({ item, index }) => this.renderGroup(item, index)}
        showsVerticalScrollIndicator={false}
        style={style}
      />
    );
  }
}

const styles = StyleSheet.create({
  group: { flexShrink: 1 },
  closed: { display: 'none' },
});
