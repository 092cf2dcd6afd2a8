import { observer } from 'mobx-react';
import { Component, type ReactNode } from 'react';
import { hasContent, type Loadable } from '../Loadable';
import { type EmptyState, StateView } from './StateView';

interface LoadableViewProps<Data> {
  data: Loadable<Data>;
  children: (value: NonNullable<Data>) => ReactNode;
  empty?: EmptyState;
}

/**
 * Renders the value of a `Loadable`, or its loading, failed or empty state:
 *
 *     <LoadableView data={store.about}>{(about) => …}</LoadableView>
 */
@observer
export class LoadableView<Data> extends Component<LoadableViewProps<Data>> {
  override componentDidMount() {
    // Failures show here instead of in a toast.
    this.props.data.hasFailureView = true;
  }

  override componentWillUnmount() {
    this.props.data.hasFailureView = false;
  }

  override render() {
    const { data, children, empty } = this.props;
    const { value, state, errorMessage } = data;
    if (hasContent(value)) {
      return children(value);
    }
    // Keeps showing the empty state while reloading.
    if (state === 'ready' || (state === 'loading' && value !== undefined)) {
      return empty && <StateView {...empty} state="empty" />;
    }
    return <StateView state={state} text={errorMessage} onRetry={data.load} />;
  }
}
